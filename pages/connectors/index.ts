export {
  ConnectionsLoading,
  LegacyConnectionsLoading,
  UnifiedConnectionsListSkeleton,
  UnifiedConnectionsLoading
} from "./ConnectionsLoading.tsx"
export { ConnectionsLayout } from "./ConnectionsLayout.tsx"
