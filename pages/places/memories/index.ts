export { loadMemoriesPage } from "./loadMemoriesPage.ts"
export { memoriesFeatureRead, memoriesMetricsRead, memoriesRead } from "./reads.ts"
export { MemoriesLoading } from "./MemoriesLoading.tsx"
export { MemoriesPage } from "./MemoriesPage.tsx"
