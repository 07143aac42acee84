/** With it comes everything that only this page needs. */
export const loadAgentsCatalog = () => import("./AgentsCatalogRoute.tsx")
