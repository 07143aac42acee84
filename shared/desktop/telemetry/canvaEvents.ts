/** Of documents beside a chat. All name the document's `canva_id`, `canva_version` and `canva_type`. */
export const canvaEvents = {
  /** Its card in the answer shows more or less of it: `from_mode`, `to_mode`. */
  CANVA_INLINE_VIEW_MODE_CHANGE: "canva.inline_view_mode.changed",
  /** A passage was taken into the next message: `quote_length`. */
  CANVA_QUOTE_ADDED: "canva.quote.added",
  /** Somebody works on a deck: `action`, and what belongs to it. */
  CANVA_PRESENTATION_ACTION: "canva.presentation.action",
  /** Somebody works in a workbook: `action`, and where. */
  CANVA_SPREADSHEET_ACTION: "canva.spreadsheet.action",
  /** It went to the frame that draws it: `chat_id`, `message_id`, `message_version`. */
  CANVA_RENDER_PREVIEW: "canva.preview.rendered",
  /** The link to a shared one was copied out of its dialog: `share_id`, `chat_id`, but no type. */
  CANVA_SHARE_COPY_LINK: "canva.share.link_copied"
} as const
