export { AppPage, type AppPageProps } from "./AppPage.tsx"
export { AppPageRoute } from "./AppPageRoute.tsx"
export { AppsRoute } from "./AppsRoute.tsx"
