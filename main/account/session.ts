import { getLogger } from "../telemetry/index.ts"

const logger = getLogger("account")

/** Whether somebody may see the app's pages. Nobody has to sign in to this version. */
export function hasAuthSession(): boolean {
  return true
}

/** Finishes a sign-in that went on in the user's browser. */
export function handleAuthCallback(_url: URL): void {
  logger.warn("No sign-in waits for this callback")
}
