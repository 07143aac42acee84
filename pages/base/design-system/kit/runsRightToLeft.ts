/** Whether what stands in the element begins on the right. */
export const runsRightToLeft = (element: Element): boolean =>
  getComputedStyle(element).direction === "rtl"
