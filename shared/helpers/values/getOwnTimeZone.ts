/** By which the user's clock goes now, such as "Europe/Oslo". */
export const getOwnTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone
