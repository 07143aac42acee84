import { attachmentLocationOf } from "#shared/desktop/links/index.ts"
import type { Attachment, filesModule } from "#shared/desktop/modules/index.ts"
import { IconPaperclip } from "../../../base/design-system/index.ts"
import type { ModuleCommandHost, ModuleCommandOutcome } from "../../dock/index.ts"
import { openAttachmentPanel } from "./openAttachmentPanel.ts"

/** What a click on an attachment does: it opens beside the session. Null for what no pane can read. */
export function attachmentCommand(
  attachment: Attachment,
  { panels, t }: Pick<ModuleCommandHost<typeof filesModule>, "panels" | "t">
) {
  if (attachmentLocationOf(attachment.url) === null) return null
  return {
    title: t("attachment_open"),
    icon: IconPaperclip,
    isPrimary: true,
    run: async (): Promise<ModuleCommandOutcome> => ({
      type: openAttachmentPanel(panels, attachment) ? "completed" : "unavailable"
    })
  }
}
