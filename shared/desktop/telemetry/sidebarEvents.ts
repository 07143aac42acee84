export const sidebarEvents = {
  /** `section`, `action`, `control`, `placement`, `product_surface`. */
  SIDEBAR_SECTION_ACTION_CLICKED: "sidebar.section_action.clicked",
  /** `section`, `is_folded`, `trigger`, `product_surface`. */
  SIDEBAR_SECTION_TOGGLED: "sidebar.section.toggled"
} as const

/** Goes with each event of the sidebar, as `metadata`. */
export const SIDEBAR_EVENT_METADATA = { source: "sidebar" } as const
