export { PerformanceMonitor } from "./PerformanceMonitor.tsx"
