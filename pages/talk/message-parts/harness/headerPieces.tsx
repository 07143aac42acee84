/*
 * Draws the two pieces of a one-line header: a small square with a loader or a step icon, and a
 * text set off from what precedes it by a dot. Both show just what their props say and keep no
 * state.
 */
import { type TaskLoaderVariant, SivoTaskLoader } from "../../../base/design-system/index.ts"
import {
  SivoHarnessStepIcon,
  useTranslatedString,
  type HarnessSummaryState,
  type TranslatedString
} from "../../steps/index.ts"
import { toHarnessStepState } from "./summarizeHarnessSteps.ts"

interface HeaderStateVisualProps {
  readonly loaderVariant?: TaskLoaderVariant | undefined
  readonly state: HarnessSummaryState
}

/**
 * The loader wins: the icon for the state, found through toHarnessStepState, appears only when no
 * loader variant is given.
 */
export function HeaderStateVisual({ loaderVariant, state }: HeaderStateVisualProps) {
  return (
    <span className="flex size-4 shrink-0 items-center justify-center">
      {loaderVariant ? (
        <SivoTaskLoader variant={loaderVariant} />
      ) : (
        <SivoHarnessStepIcon state={toHarnessStepState(state)} />
      )}
    </span>
  )
}

/**
 * The label is a function of a translator, so it is turned into text here at render time. The dot
 * is hidden from screen readers.
 */
export function HeaderCenterText({ label }: { readonly label: TranslatedString }) {
  return (
    <span
      data-entrance-animation
      className="flex min-w-0 gap-1.5 text-subtle transition-opacity duration-300 starting:opacity-0"
    >
      <span aria-hidden> • </span>
      <span dir="auto" className="truncate font-medium">
        {useTranslatedString(label)}
      </span>
    </span>
  )
}
