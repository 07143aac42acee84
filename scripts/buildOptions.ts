/**
 * Our modules do nothing when they are loaded. So whoever imports from a room's door takes only what
 * it uses, and the start loads little.
 */
export const treeshake = {
  moduleSideEffects: [
    { test: /\/(?:desktop-shell|engines|main|pages|shared)\/[^?]*\.tsx?$/, sideEffects: false }
  ]
}

/** How long a plugin takes is nothing for whoever starts the app. */
export const checks = { bundlerTimings: false }
