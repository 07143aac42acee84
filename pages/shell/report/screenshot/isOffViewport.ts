/** Whether nothing of a rectangle is to be seen. */
export const isOffViewport = ({ top, right, bottom, left }: DOMRectReadOnly): boolean =>
  bottom <= 0 || top >= innerHeight || right <= 0 || left >= innerWidth
