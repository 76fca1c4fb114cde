/** Extension fields: the fields that an enterprise adds to its records. */
export * from './attributes'
export * from './check'
export * from './checkResults'
export * from './checkSheet'
export * from './fill'
export * from './values'
