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

/** A place that the map's search has found. */
export interface FoundPlace {
  name: string
  /** An empty list where the place has no street address. */
  address: string | []
  /** Longitude and latitude joined by ",". */
  location: string
  adcode: string
}
