import { Effect } from "effect"
import { DesktopApp } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { DesktopShellError, shellFailureLog } from "./shellFailure.ts"

const logger = getLogger("links")

/** The name of the program that the system starts for a protocol such as "mailto:", or null. */
export const findApplication = Effect.fnUntraced(function* (protocol: string) {
  const { links } = yield* DesktopApp
  return yield* Effect.tryPromise({
    try: () => links.applicationFor(protocol.slice(0, -1)),
    catch: (cause) =>
      new DesktopShellError({ message: "Could not look up external protocol handler", cause })
  }).pipe(
    Effect.tapError((error) =>
      Effect.sync(() =>
        logger.warn("desktop_external_app_lookup_failed", { ...shellFailureLog(error) })
      )
    )
  )
})

/** Those that are on this machine. Who cannot be looked up counts as missing. */
export const findInstalled = <Program>(
  programs: readonly Program[],
  protocolOf: (program: Program) => string
) =>
  Effect.filter(
    programs,
    (program) =>
      findApplication(protocolOf(program)).pipe(
        Effect.map((name) => name !== null),
        Effect.orElseSucceed(() => false)
      ),
    { concurrency: "unbounded" }
  )

/** Starts the program of the address's scheme with it. False when it did not start. */
export const startProgram = Effect.fnUntraced(function* (url: string) {
  const { links } = yield* DesktopApp
  return yield* Effect.tryPromise({
    try: () => links.openExternal(url),
    catch: (cause) => new DesktopShellError({ message: "Could not start another program", cause })
  }).pipe(
    Effect.match({
      onSuccess: () => true,
      onFailure: (error) => {
        logger.warn("Could not open a link", { ...shellFailureLog(error) })
        return false
      }
    })
  )
})
