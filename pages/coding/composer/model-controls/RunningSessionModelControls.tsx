import { ComposerModelControls, type ComposerModelControlsProps } from "./ComposerModelControls.tsx"

/** The same controls in the bar of a session that has begun. */
export const RunningSessionModelControls = (props: ComposerModelControlsProps) => (
  <div className="flex min-w-0 items-center">
    <ComposerModelControls {...props} />
  </div>
)
