import type { FieldDefinition, FieldType } from '../../src/types/common'

/** Extension field in short form. `defineFields` adds the ID, the name and default values, which `more` overrides. */
export type FieldSeed = [module: string, label: string, type: FieldType, more?: Partial<FieldDefinition>]

/**
 * Returns the options of a field. Users can't select the `retired` option anymore, but existing records may have it.
 */
export function createOptions(texts: string[], retired?: string) {
  return {
    field_options: [...texts, ...(retired ? [retired] : [])]
      .map((the_value, index) => ({ the_key: index + 1, the_value, del: the_value === retired ? 1 as const : 2 as const })),
  }
}

/**
 * Defines which values of a check item are abnormal: numbers outside the limits, or the options in `exception_data`
 * (texts separated by commas).
 */
export function createAbnormalRule(lower_limit: number | null, upper_limit: number | null, exception_data?: string) {
  return { inspection_content_field: { lower_limit, upper_limit, exception_data } }
}
