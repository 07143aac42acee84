import { isGatingSatisfied } from "./isGatingSatisfied.ts"
import type { ModalConfig, ModalContext } from "./ModalConfig.ts"
import { getLastModalShownAt, getModalDomainData, isModalSeen } from "./seenMarks.ts"

const defaultCooldownHours = 24
const hourMs = 3_600_000

/** Whether it is this announcement's turn. `configs` are all of them, the most important first. */
export function shouldShowModal(
  config: ModalConfig,
  configs: readonly ModalConfig[],
  context: ModalContext
): boolean {
  return (
    isEligible(config, context) &&
    !isModalSeen(config, getModalDomainData(context.metadata, config)) &&
    (isFirstEligibleModal(config, configs, context) || hasCooldownPassed(config, configs, context))
  )
}

/** No announcement before it wants to be shown, or has ever been. */
export function isFirstEligibleModal(
  config: ModalConfig,
  configs: readonly ModalConfig[],
  context: ModalContext
): boolean {
  return configs
    .slice(0, configs.indexOf(config))
    .every(
      (earlier) =>
        !isModalSeen(earlier, getModalDomainData(context.metadata, earlier)) &&
        !isEligible(earlier, context)
    )
}

/** Whether the user has had some peace since the last announcement. */
export function hasCooldownPassed(
  { cooldownHours = defaultCooldownHours }: ModalConfig,
  configs: readonly ModalConfig[],
  { metadata }: ModalContext
): boolean {
  const lastShownAt = getLastModalShownAt(configs, metadata)
  return (
    cooldownHours === 0 ||
    lastShownAt === null ||
    Date.now() - lastShownAt.getTime() >= cooldownHours * hourMs
  )
}

/** All conditions but whether it was seen and whose turn it is. */
function isEligible(config: ModalConfig, context: ModalContext): boolean {
  const { productTypes, pathnames, requiredSetting, requiredUserPreference } = config
  const { productType, pathname, settings, userPreferences } = context
  return (
    (config.expiresAt === undefined || Date.now() < config.expiresAt) &&
    (!productTypes || productTypes.includes(productType)) &&
    (!pathnames || pathnames.some((start) => pathname.startsWith(start))) &&
    (!config.needsDownload || context.canDownloadDesktopApp) &&
    isMigrationSatisfied(config, context) &&
    getModalDomainData(context.metadata, config) !== undefined &&
    isGatingSatisfied(config, context) &&
    (!requiredSetting || Boolean(settings[requiredSetting].value)) &&
    (!requiredUserPreference || userPreferences[requiredUserPreference])
  )
}

function isMigrationSatisfied(
  { isMigrated }: ModalConfig,
  { chatWorkUnificationMigrated, chatWorkUnificationMigrationStatusLoaded: isLoaded }: ModalContext
): boolean {
  return isMigrated === undefined || (isLoaded && isMigrated === chatWorkUnificationMigrated)
}
