/**
 * Imports the pages on demand; later calls reuse the loaded module.
 */
export const loadTasksPages = () => import("./tasksPages.ts")
