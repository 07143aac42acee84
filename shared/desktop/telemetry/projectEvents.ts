export const projectEvents = {
  /** `source`, `step`, `product_surface`. */
  PROJECT_CREATION_STARTED: "project.creation.started",
  /** `project_id`, `action`, `control`, `product_surface`. */
  PROJECT_ACTION_CLICKED: "project.action.clicked",
  /** `project_id`, `tab`, `product_surface`. */
  PROJECT_VIEWED: "project.viewed"
} as const

/** Goes with each event of a project, as `metadata`. */
export const PROJECT_EVENT_METADATA = { source: "project" } as const
