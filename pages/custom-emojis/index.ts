export { EmojisPageLoading } from "./EmojisPageLoading.tsx"
