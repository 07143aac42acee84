import {
  defaultSurfaceAvailability,
  type SurfaceAvailability
} from "#shared/desktop/navigation/surfaceAvailability.ts"

export type AvailableSurface = keyof SurfaceAvailability

let availability = defaultSurfaceAvailability

/** Takes over what the main view knows of its user. */
export function setSurfaceAvailability(next: SurfaceAvailability): void {
  availability = next
}

export function isSurfaceAvailable(surface: AvailableSurface): boolean {
  return availability[surface]
}
