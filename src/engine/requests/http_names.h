// HTTP's status codes and request headers, by the names that scripts use.
#pragma once
#include "engine/binding/enum_info.h"

namespace dance {

// A name without a number counts on from the one before it, so the order matters: Created is 201.
// Unused fills 306 so that TemporaryRedirect lands on 307, and UpgradeRequired needs its own
// number because ExpectationFailed is only 417.
ENUM(HttpStatusCode, Continue = 100, SwitchingProtocols, OK = 200, Created, Accepted, NonAuthoritativeInformation,
     NoContent, ResetContent, PartialContent, MultipleChoices = 300, MovedPermanently, Found, SeeOther, NotModified,
     UseProxy, Unused, TemporaryRedirect, BadRequest = 400, Unauthorized, PaymentRequired, Forbidden, NotFound,
     MethodNotAllowed, NotAcceptable, ProxyAuthenticationRequired, RequestTimeout, Conflict, Gone, LengthRequired,
     PreconditionFailed, RequestEntityTooLarge, RequestUriTooLong, UnsupportedMediaType, RequestedRangeNotSatisfiable,
     ExpectationFailed, UpgradeRequired = 426, InternalServerError = 500, NotImplemented, BadGateway,
     ServiceUnavailable, GatewayTimeout, HttpVersionNotSupported);

// The spelling matters, since headerField() puts a hyphen before each later capital: ContentMd5
// becomes "Content-Md5", while "ContentMD5" would become "Content-M-D5".
ENUM(HttpRequestHeader, CacheControl, Connection, Date, KeepAlive, Pragma, Trailer, TransferEncoding, Upgrade, Via,
     Warning, Allow, ContentLength, ContentType, ContentEncoding, ContentLanguage, ContentLocation, ContentMd5,
     ContentRange, Expires, LastModified, Accept, AcceptCharset, AcceptEncoding, AcceptLanguage, Authorization,
     Cookie, Expect, From, Host, IfMatch, IfModifiedSince, IfNoneMatch, IfRange, IfUnmodifiedSince, MaxForwards,
     ProxyAuthorization, Referer, Range, Te, Translate, UserAgent);

/// A header as it is sent: "IfModifiedSince" is "If-Modified-Since".
inline std::string headerField(std::string_view member) {
  std::string field;
  for (const char c : member) {
    // The first letter gets no hyphen because the field is still empty then.
    if (c >= 'A' && c <= 'Z' && !field.empty()) field += '-';
    field += c;
  }
  return field;
}

}  // namespace dance
