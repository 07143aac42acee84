export const shellEvents = {
  /** The command palette opens: `command_count`. */
  CMDK_OPEN: "cmdk.open",
  /** Any command ran: `command_id`, `source`, `zone`, `product_surface`. */
  COMMAND_EXECUTED: "command.executed",
  /** `current_version`, `minimum_version`, `action`, `dialog_status`. */
  DESKTOP_UPDATE_PROMPT_CLICKED: "desktop.update_prompt.clicked",
  /** An update that the dialog offers has failed: its versions, `status`, `error_type`. */
  DESKTOP_UPDATE_PROMPT_DONE: "desktop.update_prompt.done",
  /** The app opens on the code surface: `device_type`. */
  OSKA_APP_OPENED: "oska.app.opened",
  /** Web links open elsewhere from now on: `open_links_target`, `previous_open_links_target`. */
  OPEN_LINKS_TARGET_UPDATED: "open_links_target.updated",
  /** `product_surface`, `has_unseen_activity`, `trigger`. */
  PRODUCT_SURFACE_TAB_CLICKED: "product_surface.tab.clicked",
  /** `list`, `setting_id`, `position`, `query_length`. */
  SEARCH_RESULT_SELECTED: "search.result.selected",
  /** The user switched the icon in the tray on or off: `is_enabled`. */
  TRAY_ICON_TOGGLED: "tray_icon.toggled"
} as const
