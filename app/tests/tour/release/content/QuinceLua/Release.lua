-- Not shipped: the tour gets it with its update, and with it all the other scripts anew.
return "later"
