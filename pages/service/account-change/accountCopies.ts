/** Databases of the browser with copies of what the service has, and nothing else. */
export const ACCOUNT_COPIES = { botThreads: "oska-bot-threads" } as const

/** For whoever signs out: others use this machine, too. */
export function forgetAccountCopies(): void {
  try {
    for (const name of Object.values(ACCOUNT_COPIES)) indexedDB.deleteDatabase(name)
  } catch {
    // A page that may store nothing has kept nothing.
  }
}
