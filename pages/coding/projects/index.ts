export { ProjectCreationStarted } from "./ProjectCreationStarted.tsx"
export { CloudProjectIcon } from "./avatars/CloudProjectIcon.tsx"
export { ProjectIcon } from "./avatars/ProjectIcon.tsx"
export { composeMutationHandlers, type MutationHandlers } from "./composeMutationHandlers.ts"
export {
  InstructionsDraft,
  type InstructionsSaveStatus,
  type KeptInstructions
} from "./instructions/InstructionsDraft.ts"
export {
  readTypedInstructions,
  readInstructions,
  getInstructionsDraft,
  showInstructionsDraft,
  unsavedInstructions
} from "./instructions/instructionsDrafts.ts"
export {
  findProjectInCache,
  addProjectToCache,
  INITIAL_PROJECTS_CURSOR,
  isProjectListRead,
  projectListKey,
  type ProjectList,
  setProjectInCache,
  removeProjectFromCache
} from "./projectCache.ts"
export {
  validateDraft,
  PROJECT_NAME_MAX_LENGTH,
  DRAFT_VALIDATION_REASON_KEYS,
  PROJECT_INSTRUCTIONS_MAX_LENGTH,
  type DraftValidationReason
} from "./projectDraft.ts"
export { PROJECT_ICON_KINDS, useProjectIcon } from "./projectIcon.ts"
export { useGetSystemDefaultProject, useListProjects } from "./projectReads.ts"
export { getProjectRepoDrafts, cloudProjectOf, projectRepositories } from "./projectRecords.ts"
export {
  resolveOfferedHostKind,
  resolvePreferredHostKind,
  type HostPreference,
  getWritableProjectSelection,
  type HostKind,
  isWritableProject
} from "./resolveHostKind.ts"
export { useSelectedProjectId } from "./selectedProject.ts"
export {
  isProjectSidebarOpen,
  persistProjectSidebarOpenState,
  readClosedSidebarProjectIds,
  subscribeToStoredProjectSidebarOpenState
} from "./sidebarProjects.ts"
export {
  readStoredJson,
  writeStoredJson,
  removeStoredItem,
  addToStoredStringSet,
  readStoredStringSet,
  removeFromStoredStringSet
} from "./storedJson.ts"
export { useResolveRoot } from "./useResolveRoot.ts"
