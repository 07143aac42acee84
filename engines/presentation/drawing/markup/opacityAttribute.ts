/** Nothing for what is opaque. */
export function opacityAttribute(name: string, alpha: number): string {
  return alpha < 1 ? ` ${name}="${alpha}"` : ""
}
