import type { App, AppWindow } from "#desktop-shell"
import { runtimeConfig, setAppIdentityCookies } from "./account/index.ts"
import { makeOriginChangeHandler } from "./shell/index.ts"
import { getLogger } from "./telemetry/index.ts"

const logger = getLogger("account")

/** Introduces the app to the server in use, and takes the page along to another one. */
export function followServer({ session }: App, { page }: AppWindow): void {
  const setIdentityCookies = (): Promise<void> =>
    setAppIdentityCookies(session).catch((error: unknown) =>
      logger.error("The service is not told of the app", { error })
    )
  const changeOrigin = makeOriginChangeHandler({
    setIdentityCookies,
    // There is none yet.
    restartCodeBackend: () => Promise.resolve(),
    reloadPage: () => page.reload(),
    logError: logger.error
  })
  runtimeConfig.setOriginChangeHandler((notice) => void changeOrigin(notice))
  void setIdentityCookies()
}
