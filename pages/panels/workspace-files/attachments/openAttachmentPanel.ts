/*
 * Finds or makes the tab for an attachment. A tab with the same URL is focused; failing that, a
 * preview tab takes over the new attachment, and only then is another tab opened. One JSON codec
 * both writes and reads the tab input, so a later call can recognise what an earlier one opened.
 */
import { Option, Schema } from "effect"
import { AttachmentPanelInputSchema, type Attachment } from "#shared/desktop/modules/index.ts"
import type { ModulePanelActions } from "../../dock/index.ts"

const ATTACHMENT_PANEL = "attachment"
const codec = Schema.toCodecJson(AttachmentPanelInputSchema)
const decodeInput = Schema.decodeUnknownOption(codec)
const encodeInput = Schema.encodeSync(codec)

/** Shows an attachment in a tab, and tells whether it could. One that is only looked at gives way to the next. */
export function openAttachmentPanel(panels: ModulePanelActions, attachment: Attachment): boolean {
  // Tabs of other panels and inputs that do not decode drop out here, so they are never reused.
  const tabs = panels.getTabs().flatMap((tab) => {
    const input = tab.panelId === ATTACHMENT_PANEL ? Option.getOrNull(decodeInput(tab.input)) : null
    return input ? [{ ...tab, shown: input.attachment }] : []
  })
  const shown = tabs.find((tab) => tab.shown.url.href === attachment.url.href)
  if (shown) return panels.focus(shown)
  const { name: title } = attachment
  const input = encodeInput({ attachment })
  const preview = tabs.find((tab) => tab.preview)
  // A failed update skips the focus and is reported as false.
  if (preview) return panels.update(preview, { input, title }) && panels.focus(preview)
  const instanceId = crypto.randomUUID()
  return panels.open({ panelId: ATTACHMENT_PANEL, instanceId, input, title, preview: true })
}
