/*
 * Puts the frame for a new bot on a page, with cancelling travelling inside `entry` and the
 * callbacks for the outcome spread on as plain props.
 */
import { DadiVudProvider } from "../../../bots/procedures/index.ts"
import { NewChonkFrame, type NewChonkFrameProps } from "./NewChonkFrame.tsx"

export interface NewChonkPageProps extends Pick<
  NewChonkFrameProps,
  "onCreated" | "onDescribeToOska"
> {
  readonly onCancel: () => void
}

/** The same on a page of its own. */
export const NewChonkPage = ({ onCancel, ...frameProps }: NewChonkPageProps) => (
  <DadiVudProvider>
    <NewChonkFrame {...frameProps} entry={{ kind: "page", onCancel }} />
  </DadiVudProvider>
)
