import type { SVGProps } from "react"

/** The sign of the app's maker, in the colour of the text around it. */
export function QuorvelLogo(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 16 16" fill="none" stroke="currentColor" strokeWidth={2.5} {...props}>
      <circle cx={8} cy={8} r={5.75} />
      <path d="m9 9 5.5 5.5" />
    </svg>
  )
}
