import * as auth from "./auth.ts"
import * as connectors from "./connectors.ts"
import * as content from "./content.ts"
import * as errors from "./errors.ts"
import * as requests from "./requests.ts"
import * as sessions from "./sessions.ts"
import * as updates from "./updates.ts"

/** Between the public protocol of coding agents and the app's own records. It keeps nothing. */
export const AcpMapper = {
  ...errors,
  ...auth,
  ...connectors,
  ...content,
  ...requests,
  ...sessions,
  ...updates
}
