import type { SVGProps } from "react"

/** The app's sign, in the colour of the text around it. */
export function OskaSign(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 24 24" aria-hidden="true" {...props}>
      <path
        fill="currentColor"
        fillRule="evenodd"
        d="M12 1.5a10.5 10.5 0 1 0 0 21a10.5 10.5 0 0 0 0-21zM8.4 5.9c2.1-1.2 5.7 1 7.7 4.5s2.1 6.5 0 7.7s-5.7-1-7.7-4.5s-2.1-6.5 0-7.7z"
      />
    </svg>
  )
}
