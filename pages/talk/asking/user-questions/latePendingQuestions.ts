import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PendingQuestionsProps } from "./PendingQuestions.tsx"

/** Few answers ask anything. */
export const PendingQuestions = createLateComponent<PendingQuestionsProps>(
  async () => (await import("./PendingQuestions.tsx")).PendingQuestions
)
