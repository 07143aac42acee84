import { ChromeButton, type ChromeButtonProps } from "./ChromeButton.tsx"

export interface HistoryNavButtonProps extends ChromeButtonProps {
  readonly isDisabled: boolean
}

/** Goes one step through the pages that the user has seen. */
export function HistoryNavButton(props: HistoryNavButtonProps) {
  return <ChromeButton {...props} />
}
