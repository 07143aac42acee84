import { encodeConsentOwner, readConsentCookies, writeConsentCookie } from "./consentCookie.ts"
import { readJwtExpiry } from "./readJwtExpiry.ts"

declare global {
  interface Window {
    /** The messenger's own script, where the page has it. */
    Intercom?: (command: "boot" | "show" | "shutdown", settings?: object) => void
    /** What the service gives the messenger of its user. */
    intercomSettings?: { readonly intercom_user_jwt?: string }
  }
}

const INTERCOM_STORAGE_PREFIX = "intercom."

let isBooted = false
let hasStoredCookie = false
/** To whom a consent has to belong. */
let currentUser: string | null = null

export function setIntercomUser(userId: string | null): void {
  currentUser = userId
}

export type IntercomOutcome = "shown" | "unavailable" | "needs_reload"

/** Opens the support messenger, which starts only now. */
export function showIntercom(): IntercomOutcome {
  const { Intercom: widget, intercomSettings: settings } = window
  if (!widget) return "unavailable"
  if (!hasIntercomConsent()) {
    if (hasStoredCookie) stopWidget()
    return "unavailable"
  }
  if (!isBooted && settings) {
    if (hasExpiredUserJwt(settings)) return "needs_reload"
    widget("boot", { ...settings, disabled: false })
    isBooted = true
    hasStoredCookie = true
    markConsent(currentUser)
  }
  widget("show")
  return "shown"
}

/** Records that a user has agreed to the messenger. */
export function writeStoredConsent(owner: string): void {
  writeConsentCookie(owner)
  markConsent(owner)
}

/** Before the sign-out: nothing of the conversation stays for the next user. */
export function shutdownIntercom(): void {
  stopWidget()
  deleteIntercomStorage()
  currentUser = null
}

export function deleteIntercomStorage(): void {
  try {
    for (const name of Object.keys(localStorage)) {
      if (name.startsWith(INTERCOM_STORAGE_PREFIX)) localStorage.removeItem(name)
    }
  } catch {
    // A page without storage has nothing to delete.
  }
}

/** One person's consent says nothing of the next who signs in here. */
const hasIntercomConsent = (): boolean =>
  currentUser !== null && readConsentCookies().includes(encodeConsentOwner(currentUser))

/** Tells the messenger's script in this page whose consent there is. */
function markConsent(owner: string | null): void {
  const { dataset } = document.documentElement
  if (owner === null) delete dataset["supportConsent"]
  else dataset["supportConsent"] = encodeConsentOwner(owner)
}

function stopWidget(): void {
  if (isBooted) window.Intercom?.("shutdown")
  isBooted = false
  hasStoredCookie = false
  markConsent(null)
}

function hasExpiredUserJwt({
  intercom_user_jwt: jwt
}: NonNullable<Window["intercomSettings"]>): boolean {
  const expiry = readJwtExpiry(jwt)
  return expiry !== null && expiry * 1000 <= Date.now()
}
