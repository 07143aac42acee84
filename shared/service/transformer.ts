import superjson from "superjson"

/**
 * Turns values into JSON and back, with what plain JSON loses: absent values, dates, typed arrays. The
 * service, the pages and the main process's copies all speak it.
 */
export const transformer = superjson
