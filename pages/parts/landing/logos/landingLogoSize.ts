/** Height of the signs over a composer, in pixels. */
export const LANDING_LOGO_SIZE = 34
