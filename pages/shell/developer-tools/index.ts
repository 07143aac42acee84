export { PerformanceMonitor } from "./PerformanceMonitor.tsx"
export { StressTest } from "./stress-test/StressTest.tsx"
