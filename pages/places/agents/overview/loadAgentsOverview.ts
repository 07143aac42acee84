/** With it comes everything that only this page needs. */
export const loadAgentsOverview = () => import("./agentsOverview.ts")
