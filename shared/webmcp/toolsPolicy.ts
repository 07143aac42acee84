import { childAllowed } from "./frameAdmission.ts"
import { runError } from "./runErrors.ts"

/** The window of a document that is shown and may use "tools", as far as its own policy says. */
export function requireActiveWindow(document: Document): Window {
  const window = document.defaultView
  if (!window) throw runError("InvalidStateError")
  if (readToolsPolicy(document) === false) throw runError("NotAllowedError")
  return window
}

/** What the browser itself says, or nothing where it knows no such feature. */
export function readToolsPolicy(document: Document): boolean | undefined {
  const { permissionsPolicy, featurePolicy } = document as DocumentWithPolicy
  const policy = permissionsPolicy ?? featurePolicy
  if (typeof policy?.features !== "function" || typeof policy.allowsFeature !== "function") {
    return undefined
  }
  return policy.features().includes("tools") ? policy.allowsFeature("tools") : undefined
}

/**
 * Whether a document and all that it stands in may use "tools". Where a parent cannot be read from here
 * the answer is open: the result is then the window about which that parent has to be asked.
 */
export function readAncestorToolsPolicy(document: Document): boolean | Window {
  const window = document.defaultView
  if (!window) return false
  const policy = readToolsPolicy(document)
  if (policy !== undefined) return policy
  if (window.parent === window) return true
  const parent = readDocument(window.parent)
  if (!parent) return window
  return childAllowed(parent, window, window.origin) && readAncestorToolsPolicy(parent)
}

/** Nothing when it belongs to another origin. */
export function readDocument(window: Window): Document | undefined {
  try {
    return window.document
  } catch {
    return undefined
  }
}

interface DocumentWithPolicy {
  readonly permissionsPolicy?: Policy
  readonly featurePolicy?: Policy
}
interface Policy {
  features?(): readonly string[]
  allowsFeature?(feature: string): boolean
}
