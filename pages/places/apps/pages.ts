export { AppPage, type AppPageProps } from "../../parts/apps/index.ts"
export { AppPageRoute } from "./AppPageRoute.tsx"
export { AppsRoute } from "./AppsRoute.tsx"
