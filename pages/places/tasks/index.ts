/**
 * With them comes everything that only tasks need. In between stands a small script that knows the names
 * of all others: the first page would have to carry them.
 */
export const loadTasksPages = async () => (await import("./loadTasksPages.ts")).loadTasksPages()
