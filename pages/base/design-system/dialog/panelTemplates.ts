import { responsiveBreakpoints, type Breakpoint, type ResponsiveValue } from "../kit/responsive.ts"

/** One size for each panel: a number is a share of the free width, a text a fixed length. */
export type PanelSizes = readonly (number | string)[]

/** The grid columns of panels beside each other, for every width or from each breakpoint on. */
export function getResponsivePanelTemplates(
  sizes: ResponsiveValue<PanelSizes>
): ResponsiveValue<string> {
  if (isPanelSizes(sizes)) return getPanelTemplate(sizes)
  const templates = responsiveBreakpoints.map((breakpoint) => {
    const sizesThere = sizes[breakpoint]
    return [breakpoint, sizesThere && getPanelTemplate(sizesThere)]
  })
  return Object.fromEntries(templates) as Record<Breakpoint, string | undefined>
}

/** A share never grows with its content: long lines must not push the other panels away. */
function getPanelTemplate(sizes: PanelSizes): string {
  return sizes.map((size) => (typeof size === "number" ? `minmax(0,${size}fr)` : size)).join(" ")
}

function isPanelSizes(sizes: ResponsiveValue<PanelSizes>): sizes is PanelSizes {
  return Array.isArray(sizes)
}
