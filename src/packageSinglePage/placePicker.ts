import { computed, ref, shallowRef } from 'vue'
import { findPlacesAround, findPlacesByName } from '@/host/mapService'
import type { Position } from '@/host/position'
import type { PickedPlace, PlaceResult } from '@/types/place'
import { parsePosition } from '@/utils/mapPoints'

export function toPickedPlace(place: PlaceResult): PickedPlace {
  const [lng, lat] = place.location.split(',')
  return { ...place, title: place.name, address: String(place.address), location: { lat, lng }, ad_info: { adcode: place.adcode } }
}

/** Provides the state of a search for places. */
function useSearch() {
  const isLoading = ref(false)
  const failed = ref(false)
  /** Increases with each search and with `cancel`, so that results of earlier searches can be ignored. */
  let searchCount = 0

  function cancel() {
    searchCount++
    isLoading.value = failed.value = false
  }

  /** Resolves with undefined if the search fails, or if a newer search or `cancel` has replaced it. */
  async function run(find: () => Promise<PlaceResult[] | undefined>) {
    const searchNumber = ++searchCount
    isLoading.value = true
    failed.value = false
    const result = await find().catch(reason => console.log('Failed to search for places', reason))
    if (searchNumber !== searchCount)
      return
    isLoading.value = false
    failed.value = !result
    return result || undefined
  }

  return { isLoading, failed, run, cancel }
}

/** Provides a position on the map, the places around it, and the selected place. */
export function usePlacePicker() {
  const center = shallowRef<Position>()
  const places = shallowRef<PlaceResult[]>([])
  const isSearchOpen = ref(false)
  /** Results of the search by name. Undefined until a search has succeeded. */
  const searchResults = shallowRef<PlaceResult[]>()
  const selectedPlace = shallowRef<PlaceResult>()
  /** Place with the check mark in the list. Selected search results don't get one. */
  const checkedPlace = shallowRef<PlaceResult>()
  const nearbySearch = useSearch()
  const nameSearch = useSearch()
  const currentSearch = computed(() => isSearchOpen.value ? nameSearch : nearbySearch)

  /** Loads the places around a position and selects the nearest one. */
  async function selectPosition(point: Position) {
    center.value = point
    selectedPlace.value = checkedPlace.value = undefined
    const nearbyPlaces = await nearbySearch.run(() => findPlacesAround(point))
    if (!nearbyPlaces)
      return
    places.value = nearbyPlaces
    selectedPlace.value = checkedPlace.value = nearbyPlaces[0]
  }

  function openSearch() {
    nameSearch.cancel()
    searchResults.value = undefined
    isSearchOpen.value = true
  }

  async function search(searchText: string) {
    if (!searchText.trim())
      return
    searchResults.value = await nameSearch.run(() => findPlacesByName(searchText.trim(), selectedPlace.value?.adcode))
      ?? searchResults.value
  }

  function selectPlace(place: PlaceResult) {
    nearbySearch.cancel()
    // Replace the nearby places only now, because they are shown again if the user closes the search without a
    // selection.
    if (isSearchOpen.value)
      places.value = searchResults.value ?? []
    checkedPlace.value = isSearchOpen.value ? undefined : place
    isSearchOpen.value = false
    selectedPlace.value = place
    center.value = parsePosition(place.location) ?? center.value
  }

  return {
    center,
    places,
    isSearchOpen,
    searchResults,
    selectedPlace,
    checkedPlace,
    isLoading: computed(() => currentSearch.value.isLoading.value),
    failed: computed(() => currentSearch.value.failed.value),
    selectPosition,
    openSearch,
    search,
    selectPlace,
  }
}
