import type { BrowserState } from "#shared/desktop/modules/index.ts"
import type { TabMetadata } from "../modules/index.ts"

/** What the agent is told of a tab. */
export const describeTab = ({ url, title, isLoading, problem }: BrowserState): TabMetadata => ({
  url,
  title,
  loaded: !isLoading && problem === null,
  ...(problem && { problem })
})
