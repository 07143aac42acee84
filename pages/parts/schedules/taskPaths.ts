/** The page of everything that runs by itself. */
export const TASKS_PATH = "/tasks"

/** What one task has done. */
export const getTaskPath = (taskId: string): string => `${TASKS_PATH}/${encodeURIComponent(taskId)}`
