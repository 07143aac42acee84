import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { FeatureFlags } from "#shared/service/session.ts"
import type { UserMetadata } from "#shared/service/userMetadata.ts"
import type { AppSettings } from "../../../service/account/index.ts"

/** What has to be on for somebody to hear of something. */
export type ModalGating =
  | { readonly type: "none" }
  /** Without a value the flag has to be true. */
  | { readonly type: "featureFlag"; readonly featureFlag: string; readonly value?: unknown }
  | { readonly type: "allFeatureFlags"; readonly featureFlags: readonly string[] }
  | { readonly type: "setting"; readonly settingName: keyof AppSettings }

export interface UserPreferences {
  readonly knowledgeEnabled: boolean
}

/** One announcement. Each user sees it once at most. */
export interface ModalConfig {
  readonly id: string
  /** Where in the user's metadata the time stands at which it was shown. */
  readonly domain: string
  readonly property: string
  readonly gating?: ModalGating
  /** Milliseconds since 1970. */
  readonly expiresAt?: number
  /** All, without them. */
  readonly productTypes?: readonly ProductType[]
  /** Paths under which it may show. */
  readonly pathnames?: readonly string[]
  /** Only where the desktop app can be downloaded. */
  readonly needsDownload?: boolean
  /** Whether the user's chats have to be merged into work. */
  readonly isMigrated?: boolean
  readonly requiredSetting?: keyof AppSettings
  readonly requiredUserPreference?: keyof UserPreferences
  /** Since the last announcement. 0 for one that never waits. */
  readonly cooldownHours?: number
}

export interface ModalContext {
  readonly metadata: UserMetadata
  readonly featureFlags: FeatureFlags
  readonly settings: AppSettings
  readonly userPreferences: UserPreferences
  readonly chatWorkUnificationMigrated: boolean
  readonly chatWorkUnificationMigrationStatusLoaded: boolean
  readonly productType: ProductType
  readonly pathname: string
  readonly canDownloadDesktopApp: boolean
}
