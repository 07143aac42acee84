/** With them comes everything that only the lists of connectors need. */
export const loadConnectionsPages = () => import("./connectionsPages.ts")
