/*
 * Draws the mark of a sign-in provider as an inline image, picked by name from a table of shapes.
 * The table stands below the component, which works because it is read only on rendering, when the
 * module has been evaluated.
 */
import type { SVGProps } from "react"
import type { OpenIDProviderIconName } from "./getOpenIDProviderIconName.ts"

export interface OpenIDProviderIconProps extends SVGProps<SVGSVGElement> {
  readonly name: OpenIDProviderIconName
}

/** A company's own mark, in its own colours. */
export function OpenIDProviderIcon({ name, ...props }: OpenIDProviderIconProps) {
  // The caller's props come last and can change the size or the hiding from screen readers. The
  // shapes are drawn on a grid of 20 units, shown at 16 pixels, so a square of 9.5 units comes out
  // 7.6 pixels wide.
  return (
    <svg viewBox="0 0 20 20" width={16} height={16} aria-hidden {...props}>
      {marks[name]}
    </svg>
  )
}

/**
 * The Record type demands a mark for each name, so a new name does not compile until it is drawn
 * here. A mark with currentColor follows the text around it; the others keep their fixed colours.
 */
const marks: Readonly<Record<OpenIDProviderIconName, React.ReactNode>> = {
  apple: (
    <path
      fill="currentColor"
      d="M13.3 1c.1 1.1-.3 2.2-1 3-.7.8-1.8 1.5-2.9 1.4-.1-1 .4-2.1 1-2.8C11.1 1.8 12.3 1.1 13.3 1zM16.8 14.2c-.5 1.100-.7 1.600-1.4 2.6-.9 1.300-2.100 3-3.600 3-1.400 0-1.700-.9-3.600-.9s-2.300.9-3.600.9c-1.500 0-2.700-1.500-3.500-2.900-2.400-3.700-2.700-8-1.200-10.300 1.100-1.600 2.800-2.600 4.400-2.600 1.600 0 2.700.9 4 .9 1.300 0 2.100-.9 4-.9 1.400 0 2.900.8 4 2.100-3.500 1.900-2.900 6.900.5 8.100z"
    />
  ),
  google: (
    <>
      <path
        fill="#4285F4"
        d="M19.200 10.200c0-.6-.1-1.300-.2-1.900H10v3.700h5.200a4.400 4.400 0 0 1-1.900 2.900v2.400h3.100c1.800-1.700 2.800-4.100 2.800-7.100z"
      />
      <path
        fill="#34A853"
        d="M10 19.500c2.600 0 4.700-.8 6.300-2.300l-3.100-2.400c-.8.6-1.900.9-3.200.9-2.500 0-4.600-1.700-5.300-3.900H1.500v2.400A9.500 9.500 0 0 0 10 19.500z"
      />
      <path
        fill="#FBBC05"
        d="M4.700 11.800a5.700 5.700 0 0 1 0-3.600V5.700H1.500a9.500 9.500 0 0 0 0 8.500z"
      />
      <path
        fill="#EA4335"
        d="M10 4.300c1.400 0 2.700.5 3.700 1.400l2.700-2.700A9.500 9.500 0 0 0 1.500 5.700l3.200 2.500C5.400 6 7.500 4.300 10 4.300z"
      />
    </>
  ),
  microsoft: (
    <>
      <path fill="#F25022" d="M0 0h9.500v9.500H0z" />
      <path fill="#7FBA00" d="M10.500 0H20v9.500h-9.500z" />
      <path fill="#00A4EF" d="M0 10.500h9.500V20H0z" />
      <path fill="#FFB900" d="M10.500 10.500H20V20h-9.500z" />
    </>
  )
}
