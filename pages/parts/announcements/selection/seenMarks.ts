import type { UserMetadata } from "#shared/service/userMetadata.ts"
import type { ModalConfig } from "./ModalConfig.ts"

type DomainData = NonNullable<UserMetadata[string]>

/** The part of the user's metadata in which the announcement's mark stands. */
export const getModalDomainData = (
  metadata: UserMetadata,
  { domain }: ModalConfig
): DomainData | undefined => metadata[domain] ?? undefined

export const isModalSeen = ({ property }: ModalConfig, domainData: DomainData | undefined) =>
  (domainData?.[property] ?? null) !== null

/** When the user last saw any announcement. Null for one who has not, as far as dates tell. */
export function getLastModalShownAt(
  configs: readonly ModalConfig[],
  metadata: UserMetadata
): Date | null {
  const times = configs.flatMap((config) => {
    const mark = getModalDomainData(metadata, config)?.[config.property]
    const time = typeof mark === "string" ? Date.parse(mark) : Number.NaN
    return Number.isNaN(time) ? [] : [time]
  })
  return times.length > 0 ? new Date(Math.max(...times)) : null
}
