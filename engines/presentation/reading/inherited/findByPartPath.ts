import { createFinder, type PartPath } from "../../../office-files/index.ts"

interface Part {
  readonly partPath: PartPath
}

const find = createFinder<Part>(({ partPath }) => partPath)

export function findByPartPath<Found extends Part>(
  parts: readonly Found[],
  partPath: PartPath
): Found | undefined {
  // The entry comes out of the list, so it is one of its kind.
  return find(parts, partPath) as Found | undefined
}
