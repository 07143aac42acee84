/*
 * Raises an alert after a failed paste and keeps hold of it until it is resolved or closed. At
 * most one alert is tracked at a time, as each new one is preceded by closing the last.
 */
import { translate } from "../../base/texts/index.ts"
import type { Alerts, RaisedAlert } from "../../desktop/alerts/index.ts"

/** Tells people who look at another program that their text is on the clipboard. */
export class PasteFailedAlert {
  readonly #alerts: Pick<Alerts, "isShowing" | "raise">
  readonly #platform: NodeJS.Platform
  #shown: RaisedAlert | null = null

  constructor(
    alerts: Pick<Alerts, "isShowing" | "raise">,
    platform: NodeJS.Platform = process.platform
  ) {
    this.#alerts = alerts
    this.#platform = platform
  }

  /** Over no other question: the overlay says it, too. */
  show(): void {
    // Comes before the check of isShowing, so that an earlier alert from here is told to go even
    // when no new one follows.
    this.close()
    if (this.#platform === "darwin" || this.#alerts.isShowing) return
    void this.#follow(
      this.#alerts.raise({
        title: translate("dictation.pasteFailed.title"),
        body: translate("dictation.pasteFailed.body"),
        isDismissable: true,
        actions: [
          {
            id: "acknowledge",
            label: translate("dictation.pasteFailed.acknowledge"),
            variant: "primary"
          }
        ]
      })
    )
  }

  close(): void {
    this.#shown?.close()
    this.#shown = null
  }

  async #follow(raised: RaisedAlert): Promise<void> {
    this.#shown = raised
    await raised.resolution
    // A later show() may have put its own alert here during the wait, and that one must stay
    // closable.
    if (this.#shown === raised) this.#shown = null
  }
}
