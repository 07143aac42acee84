import { LoadFailure } from "../../../base/design-system/index.ts"
import type { LoadError } from "../../../bots/projects/index.ts"

interface RoomLoadFailedProps {
  readonly title: string
  readonly loadError: LoadError
}

/** In place of a whole room, or of what stands in a tab. */
export const RoomLoadFailed = ({ title, loadError }: RoomLoadFailedProps) => (
  <div className="flex size-full flex-1 items-center justify-center px-4">
    <LoadFailure text={title} isRetrying={loadError.isRetrying} onRetry={loadError.retry} />
  </div>
)
