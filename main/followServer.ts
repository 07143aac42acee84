import { Effect, Layer, Stream } from "effect"
import type { App, AppWindow } from "#desktop-shell"
import { getLogger } from "./base/telemetry/index.ts"
import { getLanguage, languageChanges } from "./base/texts/index.ts"
import { Coding } from "./coding/code-backend/index.ts"
import { ServerSettings } from "./desktop/server-settings/index.ts"
import { makeOriginChangeHandler } from "./desktop/shell/index.ts"
import {
  runtimeConfig,
  ServiceClient,
  setAppIdentityCookies,
  setLanguageCookie,
  toEffectClient
} from "./service/account/index.ts"
import { QuerySync } from "./service/query-sync/index.ts"

const logger = getLogger("account")

/** Introduces the app and its user's language to the server in use, and takes the page along to another one. */
export const followServer = ({ session }: App, { page }: AppWindow) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      const { clear } = yield* QuerySync
      const coding = yield* Coding
      const { apply } = yield* ServerSettings
      const { settings } = toEffectClient(yield* ServiceClient)
      /** Whether the other service has said what its user may do. */
      const refreshSettings = settings.get.query().pipe(
        Effect.flatMap(apply),
        Effect.as(true),
        Effect.orElseSucceed(() => false)
      )
      const setIdentityCookies = async (): Promise<void> => {
        try {
          await setAppIdentityCookies(session)
          await setLanguageCookie(session, getLanguage())
        } catch (error) {
          logger.error("The service is not told of the app", { error })
        }
      }
      const changeOrigin = makeOriginChangeHandler({
        setIdentityCookies,
        restartCodeBackend: () =>
          coding.restartCodeBackendForOrigin(() => Effect.runPromise(refreshSettings)),
        // The new page would begin with what the other server has said.
        reloadPage: () => Effect.runPromise(clear).then(() => page.reload()),
        logError: logger.error
      })
      runtimeConfig.setOriginChangeHandler((notice) => void changeOrigin(notice))
      yield* Effect.forkScoped(
        Stream.runForEach(languageChanges, () => Effect.promise(setIdentityCookies))
      )
    })
  )
