#include "engine/drawing/material.h"

namespace dance {

Shared<Material> Material::Copy() const {
  auto copy = make<Material>(shader);
  copy->texture = texture;
  copy->color = color;
  copy->offset = offset;
  copy->scale = scale;
  copy->renderQueue = renderQueue;
  return copy;
}

void Material::set_shaderName(const std::string& name) {
  shader = Shader::Find(name);
  if (!shader) throw std::invalid_argument("there is no shader " + name);
}

int Material::queue() const { return renderQueue >= 0 ? renderQueue : shader ? shader->queue : 2000; }

FACADE(Material) {
  return {FIELD(shader), PROPERTY(shaderName), FIELD(texture), FIELD(color), FIELD(offset), FIELD(scale), FIELD(renderQueue), METHOD(Copy),
          CONSTRUCTOR(), CONSTRUCTOR(Shared<Shader>), CONSTRUCTOR(std::string)};
}

}  // namespace dance
