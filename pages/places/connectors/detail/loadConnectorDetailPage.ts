/** With it comes everything that only this page needs. */
export const loadConnectorDetailPage = () => import("./ConnectorDetailRoute.tsx")
