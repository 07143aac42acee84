import type { ComponentProps } from "react"

export interface GuestFrameProps extends Omit<ComponentProps<"iframe">, "src" | "sandbox"> {
  /** For who cannot see it. */
  readonly title: string
}

/** The place of a page that strangers have made. Its address comes with whoever listens to it. */
export const GuestFrame = ({ allow = "", ...props }: GuestFrameProps) => (
  <iframe
    {...props}
    // oxlint-disable-next-line react/iframe-missing-sandbox -- its page is of another site
    sandbox="allow-scripts allow-same-origin allow-forms"
    allow={`${allow}; focus-without-user-activation 'none'`}
  />
)
