export { useHasKeptEdit } from "./dialog/keptEdits.ts"
export { LateCreateProjectDialog } from "./dialog/lateCreateProjectDialog.ts"
export { LateEditProjectDialog } from "./dialog/lateEditProjectDialog.ts"
export { useCreateProjectDialogOpenState } from "./dialog/useCreateProjectDialogOpenState.ts"
export { useDraftValidationMessage } from "./dialog/useDraftValidationMessage.ts"
export { LateLinkProjectPickerDialog } from "./placement/lateLinkProjectPickerDialog.ts"
export { PlacementControl } from "./placement/PlacementControl.tsx"
export { PlacementLinkDialog, hasCloudRepository } from "./placement/PlacementLinkDialog.tsx"
export type { LinkableFolder } from "./placement/SessionPlacementFlow.ts"
export { useComposerConfig, withChoice, type ComposerConfig } from "./placement/composerConfig.ts"
export {
  CREATE_SESSION_ERROR_TRANSLATION_KEYS,
  getCreateSessionErrorTranslationKey
} from "./placement/getCreateSessionErrorTranslationKey.ts"
export {
  useLinkProject,
  useSetFolders,
  useUnlinkProject
} from "./placement/projectLinkMutations.ts"
export { useLinkErrorToast } from "./placement/useLinkErrorToast.ts"
export { useSessionPlacementSelector } from "./placement/useSessionPlacementSelector.ts"
export { getRepoDraftFullName } from "./repositories/listing/repositorySelection.ts"
export { RepositoryProviderIcon } from "./repositories/providers.tsx"
