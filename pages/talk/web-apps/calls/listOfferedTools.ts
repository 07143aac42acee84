import type { SendRequest } from "#shared/records/chat/index.ts"
import type { AppProvidedToolsApi } from "../../../parts/app-provided-tools/index.ts"
import { settleWithin } from "./settleWithin.ts"

/** A question waits for the list, but for no longer than that. */
const LIST_LIMIT_MS = 5000

/** What a question tells of apps. Without their tools it is still a question. */
export async function listOfferedTools(
  api: Pick<AppProvidedToolsApi, "getAppProvidedToolsCatalog">
): Promise<Pick<SendRequest, "appProvidedTools">> {
  try {
    const catalog = await settleWithin(api.getAppProvidedToolsCatalog(), LIST_LIMIT_MS)
    return catalog.groups.length > 0 ? { appProvidedTools: catalog } : {}
  } catch {
    return {}
  }
}
