import { createLateComponent } from "../../base/design-system/index.ts"
import type { PostedPageProps } from "./PostedPage.tsx"

/** Few documents are pages. */
export const LatePostedPage = createLateComponent<PostedPageProps>(
  async () => (await import("./PostedPage.tsx")).PostedPage
)
