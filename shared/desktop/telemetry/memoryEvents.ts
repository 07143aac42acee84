export const memoryEvents = {
  /** `infer`, `count`, `ids`, `categories`, `events_distribution`. */
  MEMORY_CREATED: "memory.created",
  /** `all`, `count`, `ids`. */
  MEMORY_DELETED: "memory.deleted"
} as const
