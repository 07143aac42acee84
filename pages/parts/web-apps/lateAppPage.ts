import { createLateComponent } from "../../base/design-system/index.ts"
import type { AppPageProps } from "./AppPage.tsx"

/** Comes with the first app that somebody opens. */
export const AppPage = createLateComponent<AppPageProps>(
  async () => (await import("./AppPage.tsx")).AppPage
)
