/*
 * Draws the share signs as filled shapes, 20 units high. Each passes its own width to ShareIcon,
 * which uses it for the viewBox and for the size, so by default one unit is one pixel.
 */
import type { SVGProps } from "react"
import { cn } from "../kit/cn.ts"

// The signs of places to share something with.

export function SivoLinkedInIcon(props: SVGProps<SVGSVGElement>) {
  // Even-odd filling turns the letters within the tile into holes, whichever way their paths run.
  return (
    <ShareIcon width={20} {...props}>
      <path
        fillRule="evenodd"
        d="M2 1h16a1 1 0 0 1 1 1v16a1 1 0 0 1-1 1H2a1 1 0 0 1-1-1V2a1 1 0 0 1 1-1zM4 8v8h2.5V8zM5.25 3.8a1.45 1.45 0 1 0 0 2.9a1.45 1.45 0 0 0 0-2.9zM8.4 8v8h2.5v-4.2c0-1.1.5-1.8 1.4-1.8s1.3.7 1.3 1.8V16h2.5v-4.8c0-2.2-1.2-3.4-2.9-3.4c-1.1 0-1.9.5-2.3 1.2V8z"
      />
    </ShareIcon>
  )
}

export function SivoMailIcon(props: SVGProps<SVGSVGElement>) {
  return (
    <ShareIcon width={21} {...props}>
      <path d="M1.5 3h18v1.6l-9 5.6l-9-5.6zM1.5 6.6V17h18V6.6l-9 5.6z" />
    </ShareIcon>
  )
}

export function SivoXIcon(props: SVGProps<SVGSVGElement>) {
  return (
    <ShareIcon width={21} {...props}>
      <path
        fillRule="evenodd"
        d="M1.5 2h5.7l4.1 5.5L16.1 2h2.2l-6 6.9L19.5 18h-5.7l-4.4-5.9L4.2 18H2l6.4-7.3zM4.7 3.7l10 12.6h1.6l-10-12.6z"
      />
    </ShareIcon>
  )
}

/**
 * className is merged after the spread, so that a caller's class joins text-default, the source of
 * currentColor, rather than replacing it.
 */
function ShareIcon({ width, className, ...svgProps }: SVGProps<SVGSVGElement>) {
  return (
    <svg
      viewBox={`0 0 ${width} 20`}
      width={width}
      height={20}
      fill="currentColor"
      {...svgProps}
      className={cn("text-default", className)}
    />
  )
}
