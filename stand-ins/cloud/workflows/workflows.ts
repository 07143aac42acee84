/*
 * Gathers the workflows in one list, with `weeklyNumbers` first.
 */
import { countSteps } from "./countSteps.ts"
import { weeklyNumbers } from "./weeklyNumbers.ts"
import type { Workflow } from "./Workflow.ts"

export const workflows: readonly Workflow[] = [weeklyNumbers, countSteps]
