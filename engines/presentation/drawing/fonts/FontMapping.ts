/** From the name of a font in a deck to a family that is there. Never changed once made: caches know it by identity. */
export type FontMapping = Readonly<Record<string, string>>
