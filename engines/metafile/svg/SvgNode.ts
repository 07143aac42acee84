/** One element: its attributes in order, and either children or a text. */
export interface SvgNode {
  readonly tag: string
  readonly attrs: Record<string, string | number>
  readonly children?: SvgNode[]
  text?: string
}
