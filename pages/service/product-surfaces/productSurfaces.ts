import type { ProductSurface } from "#shared/desktop/navigation/index.ts"

/** All surfaces, in the order in which people see them. Lists made of it keep the order. */
export const productSurfaces: readonly ProductSurface[] = ["chat", "work", "code", "bots"]
