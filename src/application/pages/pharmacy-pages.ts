import '#/features/pharmacy/pharmacy-search/pharmacy-search-page';
