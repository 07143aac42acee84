export { activityPartToHarnessStep, mergeActivityTiming } from "./activities/activitySteps.ts"
export type {
  ActivityAdvisories,
  ActivityPart,
  CommandActivity,
  ConfirmationStatus,
  FileActivity,
  GenericToolActivity,
  HookActivity,
  SubagentSpawnActivity,
  SubagentTaskActivity
} from "./activities/activityParts.ts"
export type { TerminalOptions } from "./activities/stepStates.ts"
export { omitAbsent } from "./omitAbsent.ts"
export { mergeWaitSteps } from "./session-work/waitTargets.ts"
export type { BackgroundProcess, SessionSubagent } from "./session-work/waitTargets.ts"
export { withSessionWork, type SessionWork } from "./session-work/withSessionWork.ts"
export { readUnifiedSearchHits, resultTruncation } from "./tool-steps/toolResults.ts"
export { FileChangeDetails } from "./details/FileChangeDetails.tsx"
export { toFileOperationDisplay } from "./activities/toFileOperationDisplay.ts"
export type { FileOperation } from "./activities/toFileOperationDisplay.ts"
export { getTurnTextRole } from "./getTurnTextRole.ts"
export type { TurnPartKind, TurnTextRole } from "./getTurnTextRole.ts"
export type {
  FileOperationDisplay,
  HarnessStep,
  HarnessStepOf,
  HarnessStepState,
  SearchPicture,
  StepBase,
  StepConnector,
  StepPlugin
} from "./HarnessStep.ts"
export { applyBlocks, computeChangedLineStats, splitLines } from "./lineChanges.ts"
export type { EditBlock, LineStats } from "./lineChanges.ts"
export { useTranslatedString } from "./TranslatedString.ts"
export type { RootTranslator, TranslatedString } from "./TranslatedString.ts"
export { formatHarnessStepTitle } from "./formatHarnessStepTitle.ts"
export { formatCronInterval } from "./titles/formatCronStepTitle.ts"
export { getCommandDisplayCommand } from "./getCommandDisplayCommand.ts"
export { HarnessStepLine, type HarnessStepActions } from "./HarnessStepLine.tsx"
export {
  getCenterForStep,
  getHarnessStepsDurationMs,
  getHarnessSummaryIntegrations,
  getLoaderVariant,
  isUnifiedSearchStep,
  pickNextHarnessSummary
} from "./harnessSummary.ts"
export type {
  HarnessCenter,
  HarnessSummary,
  HarnessSummaryState,
  StepIntegration
} from "./harnessSummary.ts"
export { getIntegrationDisplayName, getToolCallDisplayName, sentenceCase } from "./toolNames.ts"
export { SivoHarnessStepIcon } from "./SivoHarnessStepIcon.tsx"
export { StepHostProvider } from "./StepHost.tsx"
export type { StepHost } from "./StepHost.tsx"
export type { HarnessStepTarget, StepCollection } from "./getHarnessStepTarget.ts"
