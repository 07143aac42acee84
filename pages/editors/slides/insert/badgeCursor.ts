const CROSSHAIR = "M8.5 1.5v14M1.5 8.5h14"

/** A crosshair with the sign of what it draws beside it. It can be seen on any background. */
export function badgeCursor(iconPath: string): string {
  const image = [
    '<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" fill="none">',
    `<path d="${CROSSHAIR}" stroke="#fff" stroke-width="3"/>`,
    `<path d="${CROSSHAIR}" stroke="#111"/>`,
    '<rect x="14.5" y="14.5" width="16" height="16" rx="4" fill="#fff" stroke="#111" stroke-opacity=".2"/>',
    `<path transform="translate(16.5 16.5) scale(.5)" d="${iconPath}" stroke="#111" stroke-width="2" stroke-linecap="square"/>`,
    "</svg>"
  ]
  return `url("data:image/svg+xml,${encodeURIComponent(image.join(""))}") 8 8, crosshair`
}
