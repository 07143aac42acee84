/*
 * Chooses what stands in a switch's place from the state of a query: the switch, a failure or a
 * skeleton.
 */
import type { ReactNode } from "react"
import { LoadFailure, SivoSkeleton } from "../../../base/design-system/index.ts"

export interface TrainingUseControlProps<Data extends object> {
  readonly query: { readonly data: Data | undefined; readonly isError: boolean }
  readonly loadErrorMessage: string
  readonly renderSwitch: (data: Data) => ReactNode
}

/** The switch, once it is known how it stands. */
export function TrainingUseControl<Data extends object>({
  query: { data, isError },
  loadErrorMessage,
  renderSwitch
}: TrainingUseControlProps<Data>) {
  // Data is checked before the error, so a failed refetch that still has older data keeps the
  // switch.
  if (data !== undefined) return renderSwitch(data)
  if (isError) {
    return <LoadFailure text={loadErrorMessage} />
  }
  return <SivoSkeleton data-testid="training-use-skeleton" className="h-4.5 w-7.5 rounded-full" />
}
