export { WindowFindBar } from "./WindowFindBar.tsx"
