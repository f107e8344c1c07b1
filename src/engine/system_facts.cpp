/*
 * Defines the shared device facts, ready before any dynamic initializer runs.
 */
#include "engine/system_facts.h"

constinit dance::SystemFacts dance::systemFacts;
