/** What the backend's geocoder answers about a position. */
export interface GeocodedPlace {
  nation?: string
  province?: string
  city?: string
  county?: string
  /** The place's own name. */
  recommend?: string
  adcode?: string
  address?: string
}
