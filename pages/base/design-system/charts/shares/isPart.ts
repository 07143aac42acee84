/** Whether a value can be part of a whole: losses and what nobody can read are none. */
export const isPart = (value: number): boolean => value >= 0
