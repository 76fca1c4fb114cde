import { beforeEach, expect, it, vi } from 'vitest'
import { findPlacesAround, findPlacesByName } from '@/host/mapService'
import type { PlaceResult } from '@/types/place'
import { toPickedPlace, usePlacePicker } from './placePicker'

vi.mock('@/host/mapService', () => ({ findPlacesAround: vi.fn(), findPlacesByName: vi.fn() }))

const place = (name: string, location = '121.5,31.2'): PlaceResult => ({ name, address: [], location, adcode: '310115' })
const [gate, tower, station] = [place('3 号门'), place('科技大厦'), place('火车站', '121.3,31.1')]
const position = { latitude: 31.2, longitude: 121.5 }
const otherPosition = { latitude: 31.3, longitude: 121.6 }

beforeEach(() => {
  vi.mocked(findPlacesAround).mockResolvedValue([gate, tower])
  vi.mocked(findPlacesByName).mockResolvedValue([station])
})

it('selects the nearest place first, then a tapped place or a search result', async () => {
  const picker = usePlacePicker()
  await picker.selectPosition(position)
  expect(picker.selectedPlace.value).toBe(gate)

  picker.selectPlace(tower)
  expect([picker.selectedPlace.value, picker.checkedPlace.value]).toEqual([tower, tower])

  picker.openSearch()
  await picker.search(' 火车站 ')
  expect(findPlacesByName).toHaveBeenLastCalledWith('火车站', '310115')
  picker.selectPlace(station)
  expect(picker.isSearchOpen.value).toBe(false)
  expect(picker.places.value).toEqual([station])
  expect([picker.selectedPlace.value, picker.checkedPlace.value]).toEqual([station, undefined])
  expect(picker.center.value).toEqual({ latitude: 31.1, longitude: 121.3 })
})

it('restores the nearby places if the search closes without a selection', async () => {
  const picker = usePlacePicker()
  await picker.selectPosition(position)
  picker.openSearch()
  await picker.search('火车站')
  vi.mocked(findPlacesByName).mockRejectedValueOnce(new Error('offline'))
  await picker.search('机场')
  expect([picker.searchResults.value, picker.failed.value]).toEqual([[station], true])

  picker.isSearchOpen.value = false
  expect([picker.places.value, picker.selectedPlace.value, picker.failed.value]).toEqual([[gate, tower], gate, false])
  picker.openSearch()
  expect([picker.searchResults.value, picker.failed.value]).toEqual([undefined, false])
})

it('clears the selection when the map moves, and ignores outdated responses', async () => {
  const picker = usePlacePicker()
  await picker.selectPosition(position)
  let respond!: (places: PlaceResult[]) => void
  vi.mocked(findPlacesAround).mockReturnValueOnce(new Promise((resolve) => { respond = resolve }))
  const outdatedSearch = picker.selectPosition(otherPosition)
  expect(picker.selectedPlace.value).toBeUndefined()
  picker.selectPlace(tower)
  respond([station])
  await outdatedSearch
  expect([picker.selectedPlace.value, picker.isLoading.value]).toEqual([tower, false])

  vi.mocked(findPlacesAround).mockRejectedValueOnce(new Error('offline'))
  await picker.selectPosition(otherPosition)
  expect([picker.failed.value, picker.places.value, picker.selectedPlace.value]).toEqual([true, [gate, tower], undefined])
})

it('converts the address to a string, even if the place has none', () => {
  expect(toPickedPlace(station))
    .toMatchObject({ title: '火车站', address: '', location: { lat: '31.1', lng: '121.3' }, ad_info: { adcode: '310115' } })
})
