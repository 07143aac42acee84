import type { DragEvent } from "react"

export interface SidebarDragImage {
  /** Classes, with spaces between them. */
  readonly className: string
  /** What the image shows; the dragged element itself when absent. */
  readonly source?: Element | undefined
}

/** Draws what the pointer carries: a copy with classes of its own. */
export function setSidebarDragImage(
  { currentTarget, clientX, clientY, dataTransfer }: DragEvent<HTMLElement>,
  { className, source = currentTarget }: SidebarDragImage
): void {
  const box = currentTarget.getBoundingClientRect()
  const image = source.cloneNode(true)
  if (!(image instanceof HTMLElement)) return
  Object.assign(image.style, {
    position: "fixed",
    top: "-1000px",
    left: "-1000px",
    width: `${box.width}px`,
    height: `${box.height}px`,
    pointerEvents: "none"
  })
  image.classList.add(...className.split(" ").filter(Boolean))
  // Inside the sidebar it looks as it does there.
  const sidebar = currentTarget.closest("[data-sidebar=sidebar]") ?? document.body
  sidebar.append(image)
  dataTransfer.setDragImage(image, clientX - box.left, clientY - box.top)
  setTimeout(() => image.remove())
}
