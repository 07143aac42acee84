/*
 * Draws a flex container whose layout is given as props instead of class names. The props shared
 * with other layouts are split off first, the flex ones are then looked up in their class maps,
 * and what remains goes to the element as it came.
 */
import type { HTMLAttributes, Ref } from "react"
import { cn } from "../kit/cn.ts"
import {
  flexClasses,
  justifyContentClasses,
  responsiveClassMap,
  shrinkClasses,
  splitLayoutProps,
  type Alignment,
  type LayoutProps
} from "../kit/layoutClasses.ts"
import { getResponsiveClassNames, type ResponsiveValue } from "../kit/responsive.ts"

export interface SivoFlexProps extends LayoutProps, HTMLAttributes<HTMLElement> {
  readonly as?: "div" | "span" | "ul" | "ol" | "li" | "dl" | "dt" | "dd" | "section" | undefined
  readonly direction?: ResponsiveValue<"row" | "column" | "column-reverse"> | undefined
  readonly justifyContent?: ResponsiveValue<Alignment | "between"> | undefined
  /** 1 grows to fill the free space. */
  readonly flex?: 1 | undefined
  /** 0 keeps its size where space runs out. */
  readonly shrink?: 0 | 1 | undefined
  readonly wrap?: "wrap" | "nowrap" | undefined
  readonly ref?: Ref<HTMLElement> | undefined
}

export function SivoFlex(props: SivoFlexProps) {
  const { layoutClassNames, otherProps } = splitLayoutProps(props)
  // Each prop named here is kept out of `elementProps`. A new layout prop has to be added here and
  // to the `cn` call, or it would land on the element as an attribute.
  const { as, className, direction, justifyContent, flex, shrink, wrap, ...elementProps } =
    otherProps
  // The capital letter matters: JSX would take a lowercase name for a literal tag.
  const Element = as ?? "div"
  return (
    <Element
      {...(elementProps as HTMLAttributes<HTMLElement>)}
      className={cn(
        "flex",
        layoutClassNames,
        getResponsiveClassNames(direction, responsiveClassMap),
        getResponsiveClassNames(justifyContent, justifyContentClasses),
        getResponsiveClassNames(flex, flexClasses),
        getResponsiveClassNames(shrink, shrinkClasses),
        getResponsiveClassNames(wrap, responsiveClassMap),
        className
      )}
    />
  )
}
