import type { Privacy } from "../interface/System.ts"

/** The system knows the browser, which asks the user itself, and tells nobody else. */
export const browserPrivacy: Privacy = {
  mediaAccess: () => "unknown",
  isTrustedForAccessibility: () => false,
  request: () => Promise.reject(new Error("The browser asks for its own rights"))
}
