import type { RepositorySelectionEntry } from "./picker/repositoryPicker.ts"
import {
  RepositorySelectionSteps,
  type RepositorySelectionStepsProps
} from "./RepositorySelectionSteps.tsx"
import { RepositorySelectionSkeleton } from "./skeletons.tsx"

export interface RepositorySelectionFlowProps extends Omit<RepositorySelectionStepsProps, "entry"> {
  readonly entry: RepositorySelectionEntry
}

/** Leads from a provider to some of its repositories, as soon as it is known where that begins. */
export const RepositorySelectionFlow = ({ entry, ...steps }: RepositorySelectionFlowProps) =>
  entry.kind === "resolving" ? (
    <RepositorySelectionSkeleton />
  ) : (
    <RepositorySelectionSteps {...steps} entry={entry} />
  )
