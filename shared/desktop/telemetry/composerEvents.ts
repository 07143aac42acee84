export const composerEvents = {
  /** What somebody said into a message could not be written down: `error_name`, `status`. */
  AUDIO_TRANSCRIPTION_ERROR: "audio_transcription.error",
  /** The quoted text was taken out of the message: `quote_source`, `selection_length`. */
  ASK_WENDLE_REMOVED: "ask_wendle.removed",
  /** A tool was switched on or off beside the message: `feature`, `enabled`. */
  FEATURE_TOGGLED: "feature.toggled",
  FILE_UPLOAD_ERROR: "file_upload.error",
  MESSAGE_INPUT_FEATURES_DESELECTION: "message_input.feature.deselected",
  MESSAGE_INPUT_FEATURES_SELECTION: "message_input.feature.selected",
  MESSAGE_INPUT_TEXT_PASTED: "message_input.text_pasted",
  OSKA_WORK_MODEL_SELECTION_OPENED: "oska_work.model_selection.opened",
  OSKA_WORK_MODEL_SELECTION_SELECTED: "oska_work.model_selection.selected",
  SLASH_COMMAND_ITEM_SELECTED: "slash_command.item.selected",
  SLASH_COMMAND_MENU_ACTION: "slash_command.menu.action"
} as const
