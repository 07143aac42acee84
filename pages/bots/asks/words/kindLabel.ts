/*
 * Chooses an inbox item's label by its kind, and an approval's by its source. Names of bots,
 * plugins, apps and projects go through `plain`, so hidden characters in them show.
 */
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { plain } from "./browserSteps.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** What kind of ask it is, with the name of what it is about. */
export function kindLabel(item: InboxItem, t: AskTexts): string {
  switch (item.kind) {
    case "question":
    case "notice":
      return t(`kinds.${item.kind}`)
    case "approval": {
      const { source } = item
      const isKnown =
        source === "connector" ||
        source === "local_tool" ||
        source === "code_session" ||
        source === "code_local"
      // Other sources share one label, so that no key is built from a word outside the four above.
      return t(`kinds.${isKnown ? source : "other_approval"}`)
    }
    case "hire":
      return t("kinds.hire", { bot: plain(item.botName) })
    case "plugin":
      return t("kinds.plugin", { bot: plain(item.botName), plugin: plain(item.plugin.name) })
    case "connect":
      return t("kinds.connect", { app: plain(item.app.name) })
    case "project":
      return t("kinds.project", { project: plain(item.project.name) })
    // A kind that no case names still gets a title.
    default:
      return t("unknown_kind.title")
  }
}
