import type { InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import type { AppConnection } from "../../../parts/connectors/index.ts"
import { plain } from "./browserSteps.ts"
import type { AskTexts } from "./useAskTexts.ts"

export interface ConnectLink {
  readonly href: string
  readonly text: string
  /** For whoever can't see the card around it. */
  readonly label: string
}

/** Where the user connects what a bot needs. Null where there is nothing to connect. */
export function connectLinkOf(
  { app }: Pick<InboxItemOf<"connect">, "app">,
  connection: AppConnection,
  /** Null on a page that offers no connecting. */
  connectUrlOf: ((server: string) => string) | null,
  t: AskTexts
): ConnectLink | null {
  const name = { app: plain(app.name) }
  const own = (href: string): ConnectLink => ({
    href,
    text: t("connect.connect"),
    label: t("connect.connect_name", name)
  })
  const home = connectUrlOf && {
    href: connectUrlOf(""),
    text: t("connect.find"),
    label: t("connect.find_name", name)
  }
  switch (connection.status) {
    case "built_in":
      return null
    case "unknown":
      return app.server === null ? home : connectUrlOf && own(connectUrlOf(app.server))
    case "missing":
      return app.server === null ? home : own(connection.connectUrl)
    default:
      return own(connection.connectUrl)
  }
}
