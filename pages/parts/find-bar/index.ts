export { FindBar, type FindBarHost } from "./FindBar.tsx"
export { FloatingFindBar } from "./FloatingFindBar.tsx"
