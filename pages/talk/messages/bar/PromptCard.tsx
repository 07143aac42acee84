import type { ComponentProps } from "react"
import "./toastsAbovePrompt.css"

/** A small question below an answer, which can as well be left alone. */
export const PromptCard = (elementProps: ComponentProps<"div">) => (
  <div
    {...elementProps}
    className="toasts-above -mx-hang mt-2 animate-settle rounded-card-md bg-card px-hang py-3 text-ui-sm shadow-card ring-1 ring-default [--settle-from:4px]"
  />
)
