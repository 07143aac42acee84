export { ArtLightTile } from "./ArtLightTile.tsx"
export { ComposerChoice } from "./ComposerChoice.tsx"
export { OnLeave } from "./OnLeave.tsx"
export { PageCodeContainer } from "./PageCodeContainer.tsx"
export {
  projectDialogClasses,
  ProjectDialogBody,
  ProjectDialogFooter,
  ProjectDialogTitle,
  ProjectOptionsBanner
} from "./frame.tsx"
export { useCodeAgentTitle } from "./useCodeAgentTitle.ts"
