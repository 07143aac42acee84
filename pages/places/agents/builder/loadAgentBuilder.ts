/** With it comes everything that only this page needs. */
export const loadAgentBuilder = () => import("./agentBuilder.ts")
