/** Whether a line has something drawn at this end. */
export const hasArrow = (end: { readonly type: string } | undefined): boolean =>
  end !== undefined && end.type !== "none"
