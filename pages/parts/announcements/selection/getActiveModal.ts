/*
 * Finds the announcement to show by filling in missing facts, then walking the configs in order
 * until shouldShowModal accepts one. The result pairs that config with the part of the metadata
 * that holds its mark.
 */
import type { ModalConfig, ModalContext } from "./ModalConfig.ts"
import { MODAL_CONFIGS, type ModalId } from "./modalConfigs.ts"
import { getModalDomainData } from "./seenMarks.ts"
import { shouldShowModal } from "./shouldShowModal.ts"

type OptionalFacts =
  | "userPreferences"
  | "chatWorkUnificationMigrated"
  | "chatWorkUnificationMigrationStatusLoaded"
  | "canDownloadDesktopApp"
type AccountFacts = "metadata" | "featureFlags"

export type ModalSelection = Omit<ModalContext, OptionalFacts | AccountFacts> &
  Partial<Pick<ModalContext, OptionalFacts>> & {
    /** Undefined while they load; nothing is due then. */
    readonly [Fact in AccountFacts]: ModalContext[Fact] | undefined
  } & {
    /** Only these can be chosen; all others still count for whose turn it is. */
    readonly modalIds?: readonly ModalId[]
  }

export interface ActiveModal {
  readonly domain: string
  readonly config: ModalConfig
  /**
   * Only the config's own domain, not the user's whole metadata.
   */
  readonly metadata: Readonly<Record<string, unknown>>
}

/** The announcement that is due now, or null. */
export function getActiveModal(
  { modalIds, metadata, featureFlags, ...facts }: ModalSelection,
  configs: readonly ModalConfig[] = MODAL_CONFIGS
): ActiveModal | null {
  if (!metadata || !featureFlags) return null
  // The defaults come before the spread so that given facts win; metadata and featureFlags come
  // last, already known to be present.
  const context: ModalContext = {
    userPreferences: { knowledgeEnabled: false },
    chatWorkUnificationMigrated: false,
    chatWorkUnificationMigrationStatusLoaded: true,
    canDownloadDesktopApp: false,
    ...facts,
    metadata,
    featureFlags
  }
  const ids: readonly string[] | undefined = modalIds
  const config = configs.find(
    (config) => (!ids || ids.includes(config.id)) && shouldShowModal(config, configs, context)
  )
  // An accepted config has domain data, since eligibility requires it; null here therefore means
  // that no config was accepted.
  const domainData = config && getModalDomainData(metadata, config)
  return domainData ? { domain: config.domain, config, metadata: domainData } : null
}
