/*
 * Asks the service for a terminal, loads the page it answers with into a frame, and covers that
 * frame until its page says it has loaded. A click runs ask, whose answer becomes a ticket through
 * ticketToConnect; LiveFrame opens its url, and its "loaded" message sets connected, which removes
 * the cover. Expiry is judged while rendering, so the screen turns to "ended" only when a render
 * sees a later now. A failure drops both answer and connection, and leaves a button to ask again.
 */
import { useState } from "react"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNowRefreshedAt, watchForWake } from "../../../base/wake/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import type { LiveTicket } from "./browserScreen.ts"
import { LiveFrame } from "./LiveFrame.tsx"
import { ticketToConnect, toTerminalScreen, type TerminalAnswer } from "./terminalScreen.ts"

/** An open connection lasts until it is cut. */
const openEnded = Infinity

/** The terminal of a bot's computer. It opens when its user asks for it. */
export function BotTerminal() {
  const t = useTranslations("Bots.browser")
  const { computer } = useDadiVudClient()
  const { botId, state } = useBotPageHost()
  const [answer, setAnswer] = useState<TerminalAnswer | null>(null)
  const [connected, setConnected] = useState<LiveTicket | null>(null)
  const [request, setRequest] = useState<"none" | "asking" | "failed">("none")
  const expiresAt = answer?.state === "ready" ? new Date(answer.expiresAt) : null
  const now = useNowRefreshedAt(expiresAt, watchForWake).getTime()
  const input = {
    answer,
    connected,
    now,
    isDriving: request !== "none" || answer !== null,
    isAsking: request === "asking",
    hasFailed: request === "failed"
  }
  // Before the first click there is no answer either, and toTerminalScreen would call that
  // "starting" and show a loader for nothing.
  const screen = request === "none" && !answer ? "take_over" : toTerminalScreen(input)
  const ticket = connected ?? ticketToConnect(input)
  // Here nobody sees the browser, and so no way to give it back.
  const heldBotId = screen === "give_back_first" ? heldBotIdOf(botId, state.browser?.driver) : null
  /** With its ticket, which would only show it again. */
  const closePage = (next: "asking" | "failed"): void => {
    setRequest(next)
    setConnected(null)
    setAnswer(null)
  }
  const ask = async (): Promise<void> => {
    closePage("asking")
    try {
      // closePage has cleared the answer by now, but heldBotId is still that of the render whose
      // button was clicked. The browser must be given back first, or the terminal would be asked
      // for while it is still held.
      if (heldBotId !== null) await computer.giveBack.mutate({ botId: heldBotId })
      const given = await computer.terminal.mutate({ botId })
      // Moves the expiry to this machine's clock. With 5000 here, and 1000 now and 61000 as expiry
      // at the service, the ticket ends at 65000.
      setAnswer(
        given.state === "ready"
          ? { ...given, expiresAt: Date.now() + given.expiresAt - given.now }
          : given
      )
      setRequest("none")
    } catch {
      setRequest("failed")
    }
  }
  const words = t(`terminals.${screen}`, { bot: state.botName })
  return (
    <div
      data-live-view
      tabIndex={-1}
      className="relative aspect-4/3 overflow-hidden rounded-card-md border border-default outline-none focus-visible:ring-2"
    >
      {ticket && (
        <LiveFrame
          title={t("terminal")}
          url={ticket.url}
          onMessage={(message) => {
            // The url stays the same, so LiveFrame doesn't load its page again. Without the
            // endless expiry the terminal would close when its ticket runs out.
            if (message === "loaded") setConnected({ url: ticket.url, expiresAt: openEnded })
            else closePage("failed")
          }}
        />
      )}
      {screen !== "driving" && screen !== "watching" && (
        <div className="absolute inset-0 grid place-content-center justify-items-center gap-3 bg-default p-4 text-center text-ui-sm text-muted">
          {screen === "starting" || ticket ? (
            <SivoLoader aria-label={t("terminals.starting")} />
          ) : (
            <>
              <p>{words}</p>
              {screen !== "not_set_up" && (
                <SivoButton variant="secondary" onClick={() => void ask()}>
                  {t(
                    screen === "take_over"
                      ? "open_terminal"
                      : heldBotId === null
                        ? "try_again"
                        : "give_back"
                  )}
                </SivoButton>
              )}
            </>
          )}
        </div>
      )}
    </div>
  )
}

/** The bot whose browser the user drives. Null for none. */
function heldBotIdOf(botId: string, driver: BrowserDriver | undefined): string | null {
  if (driver?.kind === "elsewhere") return driver.botId
  return driver?.kind === "you" ? botId : null
}
