/*
 * Draws a text in a chosen tag with the classes of `typographyVariants`. The exported components
 * differ in their tag alone and hand everything else to `drawText`, which they call directly. It
 * settles the size, parts the props that make up the look from those that belong to the element,
 * and wraps the children in shimmer layers where the caller says anything about shimmering.
 */
import type { HTMLAttributes, Ref } from "react"
import type { VariantProps } from "../kit/tv.ts"
import { SivoInternalShimmerLayers } from "../loading/SivoInternalShimmerLayers.tsx"
import { typographyVariants } from "./typographyVariants.ts"

export interface SivoTextProps
  extends VariantProps<typeof typographyVariants>, HTMLAttributes<HTMLElement> {
  /** A light runs over the text while what it tells of goes on. */
  readonly isShimmering?: boolean | undefined
  readonly ref?: Ref<HTMLElement> | undefined
}

type Tag = "span" | "p" | "div" | "h1" | "h2" | "h3" | "h4"

export interface SivoTypographyProps extends SivoTextProps {
  readonly tag?: Tag | undefined
}

export function SivoTypography({ tag = "span", ...props }: SivoTypographyProps) {
  return drawText(tag, props)
}

export function SivoTypographySpan(props: SivoTextProps) {
  return drawText("span", props)
}

export function SivoTypographyP(props: SivoTextProps) {
  return drawText("p", props)
}

export function SivoTypographyDiv(props: SivoTextProps) {
  return drawText("div", props)
}

export function SivoTypographyH1(props: SivoTextProps) {
  return drawText("h1", props)
}

export function SivoTypographyH2(props: SivoTextProps) {
  return drawText("h2", props)
}

export function SivoTypographyH3(props: SivoTextProps) {
  return drawText("h3", props)
}

export function SivoTypographyH4(props: SivoTextProps) {
  return drawText("h4", props)
}

/**
 * Used where `size` is undefined. A span, p or div has no entry here, so its size stays undefined,
 * no size class is set, and it takes the size of its surroundings.
 */
const headingSizes: Readonly<Partial<Record<Tag, SivoTextProps["size"]>>> = {
  h1: "2xl",
  h2: "xl",
  h3: "lg",
  h4: "default"
}
/**
 * Sizes at which a heading keeps the page's voice. An h3 without a size gets "lg", which is in the
 * set; an h4 gets "default", which is not, and so takes `voice-plain`. An h2 set to "sm" takes it
 * too.
 */
const sizesOfTitles = new Set<SivoTextProps["size"]>(["lg", "xl", "2xl", "4xl"])

/** A function, not a component: lists draw thousands of texts, and each component costs. */
function drawText(
  Element: Tag,
  {
    size = headingSizes[Element],
    variant,
    weight,
    font,
    align,
    truncate,
    italic,
    isShimmering,
    className,
    children,
    ...elementProps
  }: SivoTextProps
) {
  // Headings speak in the page's voice, except where they are as small as the tools around them.
  const isToolHeading = Element in headingSizes && !sizesOfTitles.has(size)
  // Leaving out `isShimmering` and passing false differ: false still draws the layers, only
  // inactive. So a text that goes from true to false keeps the same elements around its children,
  // and they are not mounted anew.
  return (
    <Element
      {...(elementProps as HTMLAttributes<HTMLElement>)}
      className={typographyVariants({
        size,
        variant,
        weight,
        font,
        align,
        truncate,
        italic,
        className: isToolHeading ? ["voice-plain", className] : className
      })}
    >
      {isShimmering === undefined ? (
        children
      ) : (
        <SivoInternalShimmerLayers active={isShimmering}>{children}</SivoInternalShimmerLayers>
      )}
    </Element>
  )
}
