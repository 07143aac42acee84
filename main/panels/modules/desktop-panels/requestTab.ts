/*
 * Sends one request to the main frame of the app window over a fresh pair of message ports and
 * waits for one answer. The page gets one port along with the request; the other stays here. A
 * missing window, a closed port, a timeout and an answer that does not decode all fail with
 * DesktopTabUnavailable, each with its own message.
 */
import { Data, Effect } from "effect"
import { OskaModuleChannels, type TabRequestName } from "#shared/desktop/modules/index.ts"
import { DesktopApp, DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { MainWindow } from "../../../desktop/shell/index.ts"

/** The panels of the app's window cannot be reached. The agent reads the message. */
export class DesktopTabUnavailable extends Data.TaggedError("DesktopTabUnavailable")<{
  readonly message: string
}> {}

const PANEL_REQUEST_TIMEOUT_MS = 10_000

/** Asks the main view for something that it does with its panel tabs, and reads its answer. */
export const requestTab = Effect.fn("requestTab")(function* <Answer>(
  channel: TabRequestName,
  input: unknown,
  timeoutMessage: string,
  decode: (answer: unknown) => Effect.Effect<Answer, unknown>
) {
  const app = yield* DesktopApp
  const { mainWindowState } = yield* MainWindow
  const frame = mainWindowState.getWebContents()?.mainFrame
  if (!frame || frame.isDestroyed() || frame.origin !== DESKTOP_APP_ORIGIN) {
    return yield* new DesktopTabUnavailable({ message: "The app window is unavailable" })
  }
  // The first resume decides, so a page that answers and then closes its port still gives its
  // answer.
  const ask = Effect.callback<unknown, DesktopTabUnavailable>((resume) => {
    const [own, theirs] = app.createPorts()
    own.on("message", ({ data }) => resume(Effect.succeed(data)))
    own.on("close", () => {
      resume(new DesktopTabUnavailable({ message: "The workbench tab request closed" }))
    })
    own.start()
    frame.post(OskaModuleChannels.TAB_REQUEST, { channel, input }, [theirs])
    // Runs when the timeout interrupts the wait, so the port does not stay open after a request
    // that nobody answered.
    return Effect.sync(() => own.close())
  })
  const answer = yield* Effect.timeoutOrElse(ask, {
    duration: PANEL_REQUEST_TIMEOUT_MS,
    orElse: () => new DesktopTabUnavailable({ message: timeoutMessage })
  })
  return yield* Effect.mapError(
    decode(answer),
    () => new DesktopTabUnavailable({ message: "The workbench tab returned an invalid response" })
  )
})
