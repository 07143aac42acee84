import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import type { FeatureFlags } from "#shared/service/session.ts"

export interface ChatWithTools {
  readonly productType: ProductType
  readonly isIncognito: boolean
  readonly isScheduledTask: boolean
  /** Of the user's organization. */
  readonly flags: FeatureFlags
}

export interface AppProvidedToolSources {
  /** Tools of the desktop app itself. */
  readonly desktopCallbacks: boolean
  /** Tools of programs on the user's machine. */
  readonly desktopLocalBridge: boolean
  /** Tools of the app that is open beside the chat. */
  readonly quorvelAppPanel: boolean
}

/** Whose tools the assistant of a chat may use. */
export function getAppProvidedToolSources({
  productType,
  isIncognito,
  isScheduledTask,
  flags
}: ChatWithTools): AppProvidedToolSources {
  const isAllowed = !isIncognito && !isScheduledTask
  const isWork = isAllowed && productType === PRODUCT_TYPES.WORK
  return {
    desktopCallbacks: isWork && flags["oska_work_app_provided_tools"] === true,
    desktopLocalBridge: isWork && flags["oska_work_local_mcp"] === true,
    quorvelAppPanel:
      isAllowed &&
      flags["quorvel_apps_side_panel"] === true &&
      flags["quorvel_apps_webmcp"] === true
  }
}
