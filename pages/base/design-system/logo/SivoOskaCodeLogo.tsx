import type { SVGProps } from "react"

/** The sign of the code product, in the colour of the text around it. */
export function SivoOskaCodeLogo(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 57 57" {...props}>
      <path
        fill="currentColor"
        fillRule="evenodd"
        d="M28.5 0a28.5 28.5 0 1 0 0 57a28.5 28.5 0 0 0 0-57zM21.6 16.2L9.3 28.5l12.3 12.3l4.2-4.2l-8.1-8.1l8.1-8.1zM35.4 16.2l-4.2 4.2l8.1 8.1l-8.1 8.1l4.2 4.2l12.3-12.3z"
      />
    </svg>
  )
}
