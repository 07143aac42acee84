export { archiveCountsOf } from "./archive/archiveCounts.ts"
export { ChonkRowMenu } from "./archive/ChonkRowMenu.tsx"
export {
  DocumentsRoute,
  KivetRoute,
  NewChonkRoute,
  OskaComputerRoute,
  RoutinesRoute
} from "./lateBotPages.ts"
export { openFromKeyboard } from "./archive/openFromKeyboard.ts"
export { NewChonkDialogMount } from "./new-bot/dialog/NewChonkDialogMount.tsx"
export { openNewChonk } from "./new-bot/dialog/newChonkOpening.ts"
export { NEW_KIVET_SELECTOR, NewKivet } from "./new-bot/dialog/NewKivet.tsx"
export { NewChonkPage } from "./new-bot/NewChonkPage.tsx"
export { useHasNoChonksYet } from "./new-bot/useHasNoChonksYet.ts"
export { useAgentProfileCopy, usePluginsSectionCopy } from "./profile/useProfileCopy.ts"
