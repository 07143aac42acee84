export { AvatarPortrait } from "./looks/AvatarPortrait.tsx"
export { ChiefRowAvatar } from "./looks/ChiefRowAvatar.tsx"
export { ChonkFace } from "./looks/ChonkFace.tsx"
export { chonkPlateStyle } from "./looks/chonkPlateStyle.ts"
export { KivetAvatar, type KivetAvatarProps } from "./looks/KivetAvatar.tsx"
export {
  avatarLookOf,
  isSameLook,
  kivetAvatarAxesOf,
  kivetAvatarLook,
  lookForHire,
  type KivetLook
} from "./looks/looks.ts"
export { OskaAvatar } from "./looks/OskaAvatar.tsx"
export { ChonkLookPicker } from "./looks/picker/ChonkLookPicker.tsx"
export { PortraitBoundary } from "./looks/PortraitBoundary.tsx"
export type { ColourWay } from "./looks/themes.ts"
export {
  useKivetAvatarLook,
  useKivetAvatarSeed,
  useKivetDefaultLook
} from "./looks/useKivetLooks.ts"
export {
  CHIEF_NAME,
  useChiefName,
  useChonkNames,
  useListedOskaName
} from "./names/useChonkNames.ts"
export { useKivetName } from "./names/useKivetName.ts"
export { chonkCard } from "./rows/chonkCard.tsx"
export { KivetRowContent } from "./rows/KivetRowContent.tsx"
export { KivetRows } from "./rows/KivetRows.tsx"
export { toKivetRowView, type KivetRowView } from "./rows/kivetRowView.ts"
export { useOskaRowCopy, type OskaRowCopy } from "./rows/useOskaRowCopy.ts"
export { ChiefWaitingContext, ChiefWaitingProvider } from "./states/ChiefWaitingProvider.tsx"
export { useChonkStateOfBot } from "./states/chonkStateOfBot.ts"
export { useChonkFace } from "./states/useChonkFace.ts"
export { useBotWithExpectedTurn, useExpectTurn } from "./states/useBotWithExpectedTurn.ts"
export { toSummaryView } from "./rows/rowLines.ts"
export { useNow } from "./states/useNow.ts"
export {
  codeThreadOf,
  subAgentRowOf,
  type CodeThread,
  type SubAgentRow,
  type SubAgentStatus
} from "./summaries/subAgents.ts"
export { liveChonkOf, withLiveChonk } from "./summaries/liveChonk.ts"
export { isWaitingAsk, setupsForTheChief } from "./summaries/summaries.ts"
export { KivetNameSkeleton, TopBarTogglePlaceholder } from "./names/placeholders.tsx"
