/** The fields that an enterprise adds to its records: what they mean, take in and hand over. */
export * from './attributes'
export * from './check'
export * from './checkSheet'
export * from './fill'
export * from './judge'
export * from './values'
