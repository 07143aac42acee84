export { AppPageRoute } from "./AppPageRoute.tsx"
export { AppsRoute } from "./AppsRoute.tsx"
