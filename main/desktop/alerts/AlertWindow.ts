/*
 * Shows one alert card at a time in a small window and brings the answer back. The card in `shown`
 * is the shared state: Alerts sets it through its callback, the page follows it over "alert.card",
 * and "alert.respond" hands the answer to Alerts. The window is shown or hidden in step with it,
 * and closed when the layer's scope ends.
 */
import { Context, Effect, Layer, Stream, SubscriptionRef } from "effect"
import type { Rectangle } from "#desktop-shell"
import { AlertRpcs, type AlertCard } from "#shared/desktop/alerts/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { IpcPorts, serveRpcs, Subscription } from "../../base/rpc/index.ts"
import { MainWindow, SMALL_PAGES_ORIGIN, SmallWindow, waitForFirstPage } from "../shell/index.ts"
import { Alerts } from "./Alerts.ts"

/** A card is as high as its text, and scrolls from here on. */
const size = { width: 360, height: 300 }
const EDGE_DISTANCE = 12

/** Alerts in a small window of their own, above all programs. */
export class AlertWindow extends Context.Service<
  AlertWindow,
  Pick<Alerts, "isShowing" | "raise">
>()("alerts/AlertWindow") {
  static readonly layer = Layer.unwrap(
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const shown = yield* SubscriptionRef.make<AlertCard | null>(null)
      const untilFirstPage = waitForFirstPage((yield* MainWindow).mainWindowState.window)
      // Where nobody sees it, it opens only when somebody has something to ask.
      const after = app.isHeadless ? new Promise(() => {}) : untilFirstPage()
      const options = { page: "alert", title: "Alert", bridge: "smallWindow", size } as const
      const window = yield* Effect.acquireRelease(
        Effect.sync(() => new SmallWindow({ ...options, app, after })),
        (small) => Effect.sync(() => small.close())
      )
      // Placed only while hidden, so a card that follows another does not make the window jump to
      // the display with the cursor.
      const show = async (card: AlertCard): Promise<void> => {
        if (!window.isVisible) {
          const cursor = await app.cursorPosition()
          const { workArea } = app.displayNearest(cursor ?? { x: 0, y: 0 })
          window.setBounds(placeAtCorner(workArea))
        }
        // The card may have been replaced or withdrawn while the cursor was looked up; then this
        // call must not open the window.
        if (SubscriptionRef.getUnsafe(shown) === card) window.show()
      }
      const alerts = new Alerts((card) => {
        // Set before show runs, because show compares its card with this value.
        Effect.runSync(SubscriptionRef.set(shown, card))
        if (card) void show(card)
        else window.hide()
      })
      window.on("died", () => alerts.fail())

      // The page is not told of null, as the window is hidden then.
      const cards = SubscriptionRef.changes(shown).pipe(Stream.filter((card) => card !== null))
      const handlers = AlertRpcs.toLayer({
        "alert.card": () => Subscription.fromValues(cards),
        "alert.respond": (answer) => Effect.sync(() => alerts.respond(answer))
      })
      const ports = IpcPorts.layer({
        app,
        origins: [SMALL_PAGES_ORIGIN],
        // Looked up at each check, so it is the window's current page that may call.
        isAllowed: ({ sender }) => sender === window.window?.page
      })
      return Layer.merge(
        Layer.succeed(AlertWindow, alerts),
        serveRpcs(AlertRpcs).pipe(Layer.provide([handlers, ports]))
      )
    })
  )
}

/**
 * The top right corner: in a work area 1920 wide that starts at 0, 0, x is 1920 - 12 - 360 = 1548
 * and y is 12.
 */
const placeAtCorner = ({ x, y, width }: Rectangle): Rectangle => ({
  ...size,
  x: x + width - EDGE_DISTANCE - size.width,
  y: y + EDGE_DISTANCE
})
