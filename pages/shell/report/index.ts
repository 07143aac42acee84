export { DesktopInternalReport } from "./DesktopInternalReport.tsx"
