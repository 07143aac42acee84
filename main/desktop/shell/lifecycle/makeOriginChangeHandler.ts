export interface OriginChangeDependencies {
  /** Tells the service, by cookies, that a desktop app asks. */
  readonly setIdentityCookies: () => Promise<void>
  readonly restartCodeBackend: () => Promise<void>
  readonly reloadPage: () => Promise<void>
  readonly logError: (message: string, fields: { readonly error: unknown }) => void
}

/** What follows when the service answers under another address. */
export function makeOriginChangeHandler(dependencies: OriginChangeDependencies) {
  const { setIdentityCookies, restartCodeBackend, logError } = dependencies
  return async ({ reloadPage }: { readonly reloadPage: boolean }): Promise<void> => {
    await setIdentityCookies()
    if (!reloadPage) return
    restartCodeBackend().catch((error: unknown) =>
      logError("Code backend restart after an origin change failed", { error })
    )
    await dependencies
      .reloadPage()
      .catch((error: unknown) => logError("Runtime origin reload failed", { error }))
  }
}
