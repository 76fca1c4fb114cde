/** Some records say so with a boolean, others with 1 and 2; those that say nothing are in use. */
export const isDisabled = ({ is_enable }: { is_enable?: unknown }) => is_enable !== undefined && (!is_enable || is_enable === 2)
