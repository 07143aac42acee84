export { createLlmComponents, type HostLinks } from "./components/createLlmComponents.ts"
export type { HostLink } from "./components/createLLMButtonLink.tsx"
export {
  createOpenUiStateStore,
  type SavedOpenUiBlock
} from "./input-state/createOpenUiStateStore.ts"
export { OpenUiStateProvider } from "./input-state/OpenUiStateProvider.tsx"
export { pickSendableOpenUiValues } from "./input-state/pickSendableOpenUiValues.ts"
export { LLMImage } from "./pictures/LLMImage.tsx"
export { createOpenUiRenderer } from "./program/createOpenUiRenderer.tsx"
