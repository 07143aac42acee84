import type { AppWindow, Rectangle, Size } from "#desktop-shell"

/** Centred over the owner; without a position when the owner has gone. */
export function boundsOver(owner: AppWindow, { width, height }: Size): Rectangle | Size {
  if (owner.isDestroyed()) return { width, height }
  const over = owner.getBounds()
  return {
    x: Math.round(over.x + (over.width - width) / 2),
    y: Math.round(over.y + (over.height - height) / 2),
    width,
    height
  }
}
