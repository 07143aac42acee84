import { stripMarkdown } from "#shared/desktop/notifications/stripMarkdown.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { questionsOf } from "./answers.ts"
import { approvalCallText, approvalTaskTitle } from "./approvals.ts"
import { plain } from "./browserSteps.ts"
import { kindLabel } from "./kindLabel.ts"
import { splitNoticeText, toInboxText } from "./splitTexts.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** An item in words: what a list shows and a search finds. */
export function itemText(item: InboxItem, computerCount: number, t: AskTexts): string {
  switch (item.kind) {
    case "question":
      return item.questions && item.questions.length > 0
        ? item.questions.map(({ question }) => toInboxText(question).headline).join(" · ")
        : (item.question ?? kindLabel(item, t))
    case "notice":
      return item.text
    case "approval":
      return approvalCallText(item, computerCount, t)
    default:
      return kindLabel(item, t)
  }
}

/** Bots write Markdown. A title has one look, and hides nothing. */
export const titleText = (text: string): string => plain(stripMarkdown(text).trim() || text)

/** The title of an ask that waits, in a list of them. */
export function trayRowTitle(ask: InboxItem, kivetName: string, t: AskTexts): string {
  switch (ask.kind) {
    case "question": {
      const questions = questionsOf(ask)
      const headline = titleText(toInboxText(questions[0]?.question ?? "").headline)
      return t("tray.questions_row", { count: Math.max(questions.length, 1), headline })
    }
    case "approval":
      return approvalTaskTitle(ask, kivetName, t)
    case "notice":
      return titleText(splitNoticeText(ask.text).title)
    case "plugin":
      return t("tray.save_plugin", { plugin: plain(ask.plugin.name) })
    default:
      return kindLabel(ask, t)
  }
}

/** By what an open ask would work: a site, or an app of the user's. */
export type SendsVia =
  | { readonly kind: "site"; readonly href: string }
  | { readonly kind: "app"; readonly connector: string }

export function sendsVia(item: InboxItem): SendsVia | null {
  if (item.kind !== "approval" || item.status !== "open" || item.source !== "connector") return null
  if (!item.server) return null
  return item.server === "browser"
    ? { kind: "site", href: `https://${item.tool ?? ""}` }
    : { kind: "app", connector: item.server }
}
