export { useCanUseAgents } from "./agents/useCanUseAgents.ts"
export { useApprovedGitProviderHosts } from "./git-providers/useApprovedGitProviderHosts.ts"
export { SessionLinkTitle, useSessionLinkTitles } from "./session-links/SessionLinkTitle.tsx"
export { toFileOperationDisplay } from "./steps/activities/toFileOperationDisplay.ts"
export type { FileOperation } from "./steps/activities/toFileOperationDisplay.ts"
export { getTurnTextRole } from "./steps/getTurnTextRole.ts"
export type { TurnPartKind } from "./steps/getTurnTextRole.ts"
export type {
  FileOperationDisplay,
  HarnessStep,
  HarnessStepOf,
  HarnessStepState,
  StepBase,
  StepConnector,
  StepPlugin
} from "./steps/HarnessStep.ts"
export { applyBlocks, computeChangedLineStats, splitLines } from "./steps/lineChanges.ts"
export type { EditBlock, LineStats } from "./steps/lineChanges.ts"
export { useTranslatedString } from "./steps/TranslatedString.ts"
export type { RootTranslator, TranslatedString } from "./steps/TranslatedString.ts"
export { formatHarnessStepTitle } from "./steps/formatHarnessStepTitle.ts"
export { getCommandDisplayCommand } from "./steps/getCommandDisplayCommand.ts"
export { HarnessStepLine } from "./steps/HarnessStepLine.tsx"
export {
  getCenterForStep,
  getHarnessStepsDurationMs,
  getHarnessSummaryIntegrations,
  getLoaderVariant,
  pickNextHarnessSummary
} from "./steps/harnessSummary.ts"
export type {
  HarnessCenter,
  HarnessSummary,
  HarnessSummaryState,
  StepIntegration
} from "./steps/harnessSummary.ts"
export {
  getIntegrationDisplayName,
  getToolCallDisplayName,
  sentenceCase
} from "./steps/toolNames.ts"
export { SivoHarnessStepIcon } from "./steps/SivoHarnessStepIcon.tsx"
export { StepHostProvider } from "./steps/StepHost.tsx"
export type { StepHost } from "./steps/StepHost.tsx"
