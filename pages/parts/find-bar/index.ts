export { FindBar, type FindBarHost } from "./FindBar.tsx"
